import { TaggedRowsList } from '#/components/classic/TaggedRowsList'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { DialogStore } from '#/state/stores/DialogStore'
import type { InCrewMode } from '../InCrewMode'

type Form = NonNullable<LegacyAllocation['forms']>[number]

/** The forms to fill in; a supervisor only reads which there are. */
export const LegacyFormListTab = ({ allocation, isCrewAllocation }: InCrewMode) => (
  <TaggedRowsList
    rows={(allocation.forms ?? []).map((form) => ({
      key: form.id,
      text: form.title,
      tag: form.require_for_timesheets ? t('Required') : undefined,
      onClick: isCrewAllocation ? undefined : () => fillIn(form, allocation.id),
    }))}
  />
)

function fillIn({ id, has_results, require_for_timesheets }: Form, allocationId: number): void {
  const open = () => RouteStore.push('/form/:id/allocation/:alloc_id', { id, alloc_id: allocationId })
  if (has_results)
    return void DialogStore.open({
      title: 'forms.alreadySubmitted',
      body: 'forms.alreadySubmittedMessage',
      hasCancel: true,
      onSuccessClick: open,
    })
  open()
  if (require_for_timesheets) void cancelAllocationReminder(allocationId, 'formRequired')
}
