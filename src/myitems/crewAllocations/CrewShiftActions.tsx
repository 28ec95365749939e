import { observer } from 'mobx-react-lite'
import { CardCheckbox } from '#/components/classic/cards/CardCheckbox'
import { Icon } from '#/components/classic/Icon'
import { IconButton } from '#/components/classic/IconButton'
import { t } from '#/foundation/texts/translator'
import { DialogStore } from '#/state/stores/DialogStore'
import { CrewAllocationStore, type CrewShift } from './CrewAllocationStore'

/** Chooses a shift for a timesheet; one that has its timesheet can give it back. */
export const CrewShiftActions = observer(function CrewShiftActions({
  shift,
  isFuture,
}: {
  shift: CrewShift
  /** Nobody has worked yet. */
  isFuture: boolean
}) {
  const { selectedAllocations, setSelectedAllocations, removeTimesheet } = CrewAllocationStore
  if (CrewAllocationStore.isPrepared(shift)) {
    const remove = () =>
      DialogStore.open({
        title: 'Confirm',
        body: 'myitems.crewAllocations.removeTimesheet.confirm',
        hasCancel: true,
        onSuccessClick: () => removeTimesheet(shift.id),
      })
    return (
      <>
        <Icon name="timesheet" color="selected" />
        <IconButton name="clear" label={t('Delete')} onClick={() => void remove()} />
      </>
    )
  }
  const others = selectedAllocations.filter(({ id }) => id !== shift.id)
  return (
    <CardCheckbox
      label={shift.user?.full_name}
      isChecked={others.length < selectedAllocations.length}
      isDisabled={isFuture}
      onChange={(isChecked) => setSelectedAllocations(isChecked ? [...others, shift] : others)}
    />
  )
})
