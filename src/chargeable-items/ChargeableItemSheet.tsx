import { DeleteFooter } from '#/components/kit/DeleteFooter'
import { FormSheet, useFormSheet } from '#/components/kit/FormSheet'
import { useBusy, useOneAtATime } from '#/foundation/hooks'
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
  /** Only what is there already can be deleted. True closes the sheet: it is gone, or to be seen first as others have made it. */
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
  const [isDeleting, whileDeleting] = useBusy()
  const remove = async () => {
    if (await whileDeleting(onDelete!())) done()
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
      {onDelete && (
        <DeleteFooter
          text={t('materialTransactions.delete')}
          question={t('materialTransactions.deleteDialog.header')}
          disabled={isDeleting}
          onDelete={() => void remove()}
        />
      )}
    </ChargeableItemForm>
  )
}
