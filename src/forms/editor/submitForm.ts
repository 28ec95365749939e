/*
 * Runs a submission and shows its course in one message, which goes up before the work and then
 * turns into a success or disappears. The reason for a refusal isn't told here: `FormEditing`
 * keeps it for the form's own banner.
 */
import type { Form } from '#/data/queryapi/records'
import type { PreparedFormResult } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { MessageService } from '#/util/MessageService'
import type { FormEditing } from './FormEditing'

interface Submission {
  form: Form
  isAllocationForm: boolean
}

/**
 * Called before the outcome is known, so it counts attempts: a second try is tracked again. A form
 * required for timesheets is reported only while one of the two flags is on.
 */
function track({ form, isAllocationForm }: Submission): void {
  if (!isAllocationForm) return
  const { my_day_home_screen, today_is_special } = FeatureFlags
  if (!form.require_for_timesheets) LegacyAnalytics.track('Forms', 'Submit', 'Optional Allocation Form')
  else if (my_day_home_screen.isEnabled() || today_is_special.isEnabled())
    LegacyAnalytics.track('MyDay', 'Required Form', 'Submitted')
}

/** Tells the user how it goes; false when they have to stay. */
export async function submitForm(
  editing: FormEditing,
  answers: PreparedFormResult,
  submission: Submission,
): Promise<boolean> {
  const { title } = submission.form
  track(submission)
  const banner = MessageService.addMessage({ variant: 'action', text: t('forms.submitting', title) })
  const isSubmitted = await editing.submit(answers)
  if (isSubmitted) banner?.replace({ variant: 'success', text: t('forms.submitSuccess', title) })
  else banner?.dispose()
  return isSubmitted
}
