import { useState } from 'react'
import { ImageModal } from '#/components/classic/ImageModal'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import { OfflineStore } from '#/offline/OfflineStore'
import { pickPhotos } from './attachments/pickPhotos'

/** What the app does for the forms and dockets that it shows. A stored picture opens in `openedPicture`. */
export function useFormServices() {
  const [dataManager] = useState(() => new AutocompleteFetch())
  const [picture, setPicture] = useState<{ url: string; name: string } | null>(null)
  return {
    services: {
      dataManager,
      online: !OfflineStore.isOffline,
      onAddPhoto: pickPhotos,
      onOpenImage: (url: string, name: string) => setPicture({ url, name }),
    },
    openedPicture: (
      <ImageModal isOpen={!!picture} image={picture} hideOptions onClose={() => setPicture(null)} />
    ),
  }
}
