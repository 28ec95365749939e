import { IonContent } from '@ionic/react'
import { useRef } from 'react'
import { t } from '#/foundation/texts/translator'
import { SheetHeader } from './Sheet'

/** The inside of a sheet that can't be had without a connection yet, with the way out. */
export function MissingSheet() {
  const content = useRef<HTMLIonContentElement>(null)
  return (
    <>
      <SheetHeader title="" onBack={() => void content.current?.closest('ion-modal')?.dismiss()} />
      <IonContent ref={content} className="ion-padding">
        {t('offline.requestError')}
      </IonContent>
    </>
  )
}
