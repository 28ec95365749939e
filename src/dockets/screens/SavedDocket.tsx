/*
 * Opens the editor on a draft from the device once the progress store is ready. Until then the
 * editor is told that it is loading; if no draft turns up, it starts empty and a dialog says so.
 */
import { when } from 'mobx'
import { useEffect, useState } from 'react'
import { useIsHere } from '#/foundation/hooks'
import { DocketProgressStore } from '#/offline/progressStores'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { DialogStore } from '#/state/stores/DialogStore'
import { DigitalDocketEditor } from '../editor/DigitalDocketEditor'
import { docketDraftOf, type DocketDraft } from '../records/docketDrafts'

/** A draft on the device. One that is gone begins anew under its id. */
export function SavedDocket({ match }: RouteProps<'/docketTemplate/:id/saved/:savedId'>) {
  const { id, savedId } = match.params
  // The wrapper tells two cases apart: undefined is not looked up yet, an object without a draft
  // is looked up and not found.
  const [opened, setOpened] = useState<{ draft?: DocketDraft }>()
  const isHere = useIsHere()
  useEffect(() => {
    // A lookup before the store is ready could miss a draft that exists and announce it as gone.
    void when(() => DocketProgressStore.isReady).then(() => {
      // The wait may outlast the visit, and the dialog would then open over another screen.
      if (!isHere()) return
      const draft = docketDraftOf(savedId)
      setOpened({ draft })
      if (!draft) void DialogStore.open({ body: 'savedforms.draftNotFoundTitle', OKButton: 'Ok' })
    })
  }, [savedId, isHere])
  return (
    <DigitalDocketEditor
      templateId={id}
      savedId={savedId}
      existingDocketResult={opened?.draft}
      isLoading={!opened}
      location={match.url}
    />
  )
}
