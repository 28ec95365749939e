import { addCircleOutline, documentTextOutline } from 'ionicons/icons'
import { useState } from 'react'
import { Sheet } from '#/components/kit/Sheet'
import type { FormFragment, TrackingAllocationFormResultsFragment } from '#/data/dashboard/documents'
import {
  getAllocationFormRoute,
  getRequiredFormsWithoutResult,
  isFormResultInProgress,
  type AllocationFormStatus,
} from '#/forms/required/allocationForms'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { getAllocationForms, getTouchedForms } from '../allocationForms'
import { DayRow } from '../DayRow'
import { FormRow } from './FormRow'
import { OtherFormsPicker } from './OtherFormsPicker'

type WithForms = Omit<TrackingAllocationFormResultsFragment, '__typename'>

const byTitle = (a: Pick<FormFragment, 'title'> | null, b: Pick<FormFragment, 'title'> | null) =>
  (a?.title ?? '').localeCompare(b?.title ?? '')

/** The forms of a shift: those to fill in, what was made of them, and the way to all others. */
export function AllocationFormsList({ allocation }: { allocation: WithForms }) {
  const [isChoosing, setChoosing] = useState(false)
  const { requiredForms, nonRequiredForms, allFormResults } = getAllocationForms(allocation)
  const toFill = getRequiredFormsWithoutResult(requiredForms, allFormResults).sort(byTitle)
  const optional = getRequiredFormsWithoutResult(nonRequiredForms, allFormResults)
  // What others have made of a form that is still to be filled in stands beside it.
  const isToFill = new Set(toFill.map(({ id }) => id))
  const results = allFormResults.toSorted(
    (a, b) =>
      Number(isToFill.has(b.form?.id ?? '')) - Number(isToFill.has(a.form?.id ?? '')) ||
      byTitle(a.form, b.form),
  )

  const open = (form: FormFragment, status: AllocationFormStatus, resultId?: number) => {
    const { route, params } = getAllocationFormRoute({
      formId: form.formId,
      resultId,
      status,
      trackingAllocationDbId: allocation.trackingAllocationId,
    })
    RouteStore.push(route, params)
  }
  const choose = (form: FormFragment) => {
    const isRecommended = [...toFill, ...optional].some(({ id }) => id === form.id)
    LegacyAnalytics.track(
      'My Day',
      'Other Forms',
      `Select ${isRecommended ? 'Recommended' : 'Non-Recommended'} Form`,
      isRecommended ? { isRequired: isToFill.has(form.id) } : undefined,
    )
    setChoosing(false)
    open(form, 'Required')
  }
  return (
    <>
      {toFill.map((form) => (
        <FormRow key={form.id} form={form} status="Required" onOpen={() => open(form, 'Required')} />
      ))}
      {results.map((result) => {
        const status = isFormResultInProgress(result) ? 'Pending Submission' : 'Submitted'
        return (
          <FormRow
            key={result.id}
            form={result.form}
            status={status}
            result={result}
            onOpen={() => open(result.form!, status, result.formResultDbId)}
          />
        )
      })}
      {!AppStore.settingIsTrue(PlatformSettingKey.hideMenuForms) && (
        <DayRow
          data-testid="other-form"
          icon={addCircleOutline}
          title={t('myDay.otherForm')}
          iconEnd={documentTextOutline}
          onClick={() => setChoosing(true)}
        />
      )}
      <Sheet isOpen={isChoosing} onClose={() => setChoosing(false)}>
        <OtherFormsPicker
          requiredForms={toFill}
          optionalForms={optional}
          touchedForms={getTouchedForms(requiredForms, nonRequiredForms, allFormResults)}
          onBack={() => setChoosing(false)}
          onSelect={choose}
        />
      </Sheet>
    </>
  )
}
