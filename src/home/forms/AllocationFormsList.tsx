import { addCircleOutline, documentTextOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { MissingSheet } from '#/components/kit/MissingSheet'
import { Sheet } from '#/components/kit/Sheet'
import { onceLoaded } from '#/components/onceLoaded'
import type { FormFragment, TrackingAllocationFormResultsFragment } from '#/data/dashboard/documents'
import { compareFormsByTitle, getRequiredFormsWithoutResult } from '#/forms/required/allocationForms'
import { openAllocationForm } from '#/forms/required/useAllocationForm'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { getAllocationForms, getTouchedForms } from '../allocationForms'
import { DayRow } from '../DayRow'
import { FormRow } from './FormRow'

const OtherFormsPicker = onceLoaded(
  async () => (await import('./OtherFormsPicker')).OtherFormsPicker,
  MissingSheet,
)

type WithForms = Omit<TrackingAllocationFormResultsFragment, '__typename'>

/** The forms of a shift: those to fill in, what was made of them, and the way to all others. */
export const AllocationFormsList = observer(function AllocationFormsList({
  allocation,
}: {
  allocation: WithForms
}) {
  const [isChoosing, setChoosing] = useState(false)
  const { trackingAllocationId: allocationId } = allocation
  const { requiredForms, nonRequiredForms, allFormResults } = getAllocationForms(allocation)
  const toFill = getRequiredFormsWithoutResult(requiredForms, allFormResults).sort(compareFormsByTitle)
  const optional = getRequiredFormsWithoutResult(nonRequiredForms, allFormResults)
  // What others have made of a form that is still to be filled in stands beside it.
  const isToFill = new Set(toFill.map(({ id }) => id))
  const results = allFormResults.toSorted(
    (a, b) =>
      Number(isToFill.has(b.form?.id ?? '')) - Number(isToFill.has(a.form?.id ?? '')) ||
      compareFormsByTitle(a.form, b.form),
  )

  const choose = (form: FormFragment) => {
    const isRecommended = [...toFill, ...optional].some(({ id }) => id === form.id)
    LegacyAnalytics.track(
      'My Day',
      'Other Forms',
      `Select ${isRecommended ? 'Recommended' : 'Non-Recommended'} Form`,
      isRecommended ? { isRequired: isToFill.has(form.id) } : undefined,
    )
    setChoosing(false)
    openAllocationForm(form, allocationId)
  }
  return (
    <>
      {toFill.map((form) => (
        <FormRow key={form.id} form={form} allocationId={allocationId} />
      ))}
      {results.map((result) => (
        <FormRow key={result.id} form={result.form} allocationId={allocationId} result={result} />
      ))}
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
})
