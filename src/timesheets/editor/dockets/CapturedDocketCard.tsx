/*
 * Shows the captured docket of a timesheet as a row, or a button to add one when there is none and
 * the form is not readonly; both open the same sheet. Opening first asks the upload hook for the
 * picture and then hands its address to the editor in the sheet. What the editor submits goes back
 * to the hook together with that address, and after a submit the sheet closes only if the hook
 * reports success.
 */
import { IonIcon, IonSpinner } from '@ionic/react'
import { cloudOfflineOutline, imageOutline } from 'ionicons/icons'
import { useState } from 'react'
import { ListRow } from '#/components/kit/ListRow'
import { Sheet } from '#/components/kit/Sheet'
import { TagIcon } from '#/components/kit/TagIcon'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { askAboutEntry } from '../askAboutEntry'
import { useOpenSheet } from '../openSheets'
import { CapturedDocketEditor } from './CapturedDocketEditor'
import { useCapturedDocketUpload } from './useCapturedDocketUpload'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { SectionButton, SectionButtons } from '../SectionButtons'

interface CapturedDocketCardProps {
  timesheetId: string
  docket: TimesheetFragment['capturedDocket']
  readonly?: boolean
}

/** The photographed docket of a timesheet. Its picture is at the server only. */
export function CapturedDocketCard({ timesheetId, docket, readonly = false }: CapturedDocketCardProps) {
  const { offline } = useOffline()
  // isLoading lasts while the picture is looked up and disables the row, so a second tap can't
  // start another look-up; isUploading lasts for a submit.
  const { isLoading, isUploading, findPicture, submit, remove } = useCapturedDocketUpload(timesheetId, docket)
  // Null until a first opening has found an address, and again when a later one finds none.
  const [picture, setPicture] = useState<string | null>(null)
  const [isOpen, setOpen] = useState(false)
  // A readonly sheet changes nothing, so it does not count as open and the form beneath need not
  // be held still.
  useOpenSheet(isOpen && !readonly)
  const close = () => setOpen(false)
  const open = async () => {
    // The look-up ends before the sheet opens, so it never opens on the address of an earlier
    // docket. Without a docket the answer is null at once, and the same path opens an empty form.
    setPicture(await findPicture())
    setOpen(true)
  }

  return (
    <>
      {docket ? (
        <>
          <SectionHeader text={t('docket.uploaded')} />
          <ListRow
            title={docket.number || t('docket.noName')}
            noChevron
            disabled={offline || isLoading}
            onClick={() => void open()}
          >
            {isLoading && <IonSpinner name="lines-small" />}
            {offline ? (
              <TagIcon icon={cloudOfflineOutline} backgroundColor="#8D8E8E" />
            ) : (
              <IonIcon icon={imageOutline} size="small" />
            )}
          </ListRow>
        </>
      ) : (
        !readonly && (
          <SectionButtons>
            <SectionButton text={t('docket.upload')} disabled={offline} onClick={() => void open()} />
          </SectionButtons>
        )
      )}
      <Sheet isOpen={isOpen} onClose={close}>
        <CapturedDocketEditor
          number={docket?.number ?? ''}
          url={picture}
          readonly={readonly}
          submitting={isUploading}
          onSubmit={(form) => void submit(form, picture).then((isDone) => isDone && close())}
          onCancel={close}
          onDelete={() =>
            askAboutEntry('deleteDocket', () => {
              // This is done when it returns, so the sheet can close without waiting for anything.
              remove()
              close()
            })
          }
        />
      </Sheet>
    </>
  )
}
