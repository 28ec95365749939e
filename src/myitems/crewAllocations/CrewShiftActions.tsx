import { observer } from 'mobx-react-lite'
import { Icon } from '#/components/classic/Icon'
import { IconButton } from '#/components/classic/IconButton'
import { t } from '#/foundation/texts/translator'
import { DialogStore } from '#/state/stores/DialogStore'
import { CrewAllocationStore, type CrewShift } from './CrewAllocationStore'
import './CrewShiftActions.css'

/** Chooses a shift for a timesheet; one that has its timesheet can give it back. */
export const CrewShiftActions = observer(function CrewShiftActions({
  shift,
  isFuture,
}: {
  shift: CrewShift
  /** Nobody has worked yet. */
  isFuture: boolean
}) {
  const { selectedAllocations, timesheets, setSelectedAllocations, removeTimesheet } = CrewAllocationStore
  if (timesheets.some(({ allocation }) => allocation.id === shift.id)) {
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
    <label className="crew-shift-choice">
      <input
        type="checkbox"
        aria-label={shift.user?.full_name}
        checked={others.length < selectedAllocations.length}
        disabled={isFuture}
        onChange={({ target }) => setSelectedAllocations(target.checked ? [...others, shift] : others)}
      />
    </label>
  )
})
