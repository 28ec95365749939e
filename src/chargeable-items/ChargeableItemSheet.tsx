import { IonButton, IonFooter, IonToolbar } from '@ionic/react'
import { alertCircle } from 'ionicons/icons'
import { useState } from 'react'
import { Dialog } from '#/components/kit/Dialog'
import { DialogContent } from '#/components/kit/DialogContent'
import { FormSheet, useFormSheet } from '#/components/kit/FormSheet'
import { useOneAtATime } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import {
  ChargeableItemForm,
  ChargeableItemFormSkeleton,
  type ChargeableItemFormProps,
} from './ChargeableItemForm'
import type { ChargeableItemFormValues } from './chargeableItemValues'

interface ChargeableItemSheetProps extends Pick<
  ChargeableItemFormProps,
  'item' | 'defaultDate' | 'projectId' | 'hideAdditionalQuestions'
> {
  isOpen: boolean
  onClose: () => void
  /** The item is still on its way. */
  isLoading?: boolean
  /** Anything but true keeps the sheet open, with all that was typed. */
  onSave: (values: ChargeableItemFormValues) => Promise<boolean>
  /** Only what is there already can be deleted. */
  onDelete?: () => Promise<boolean>
}

/** Adds, changes or deletes a chargeable item. Its caller writes, and tells what went wrong. */
export function ChargeableItemSheet(props: ChargeableItemSheetProps) {
  const { isOpen, onClose, isLoading = false, ...form } = props
  return (
    <FormSheet isOpen={isOpen} onClose={onClose}>
      {isLoading ? <ChargeableItemFormSkeleton /> : <OpenItem {...form} />}
    </FormSheet>
  )
}

type OpenItemProps = Omit<ChargeableItemSheetProps, 'isOpen' | 'onClose' | 'isLoading'>

function OpenItem({ onSave, onDelete, ...form }: OpenItemProps) {
  const { done } = useFormSheet()
  const oneAtATime = useOneAtATime()
  const [isDeleting, setDeleting] = useState(false)
  const remove = async () => {
    setDeleting(true)
    const isDeleted = await onDelete?.()
    setDeleting(false)
    if (isDeleted) done()
  }
  return (
    <ChargeableItemForm
      {...form}
      isDeleting={isDeleting}
      onSubmit={(values) =>
        oneAtATime(async () => {
          if (await onSave(values)) done()
        })
      }
    >
      {onDelete && <DeleteButton disabled={isDeleting} onDelete={() => void remove()} />}
    </ChargeableItemForm>
  )
}

function DeleteButton({ disabled, onDelete }: { disabled: boolean; onDelete: () => void }) {
  const [isAsking, setAsking] = useState(false)
  const close = () => setAsking(false)
  return (
    <IonFooter className="ion-no-border">
      <IonToolbar>
        <IonButton
          fill="clear"
          color="danger"
          expand="block"
          disabled={disabled}
          onClick={() => setAsking(true)}
        >
          {t('materialTransactions.delete')}
        </IonButton>
      </IonToolbar>
      <Dialog isOpen={isAsking} onDidDismiss={close}>
        <DialogContent
          header={t('dialog.confirmDelete')}
          message={t('materialTransactions.deleteDialog.header')}
          secondaryMessage={t('materialTransactions.deleteDialog.message')}
          icon={{ icon: alertCircle, color: 'danger' }}
          primaryButton={{
            text: t('dialog.delete'),
            onClick: () => {
              close()
              onDelete()
            },
          }}
          secondaryButton={{ text: t('dialog.cancel'), onClick: close }}
        />
      </Dialog>
    </IonFooter>
  )
}
