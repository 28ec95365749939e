import type { FormFragment, FormResultFragment, MyDayAllocationFragment } from '#/data/dashboard/documents'

type WithForms = Pick<
  MyDayAllocationFragment,
  'requiredForms' | 'nonRequiredForms' | 'myFormResults' | 'collaborativeOrderFormResults'
>

export const getAllocationForms = (allocation: WithForms | null | undefined) => ({
  requiredForms: allocation?.requiredForms ?? [],
  nonRequiredForms: allocation?.nonRequiredForms ?? [],
  allFormResults: [
    ...(allocation?.myFormResults ?? []),
    ...(allocation?.collaborativeOrderFormResults ?? []),
  ],
})

/** The forms that somebody has begun, the required ones first. */
export function getTouchedForms(
  requiredForms: readonly FormFragment[],
  nonRequiredForms: readonly FormFragment[],
  formResults: readonly FormResultFragment[],
): FormFragment[] {
  const touched = new Set(formResults.map(({ form }) => form?.id))
  return [...requiredForms, ...nonRequiredForms].filter(({ id }) => touched.has(id))
}
