import type { LegacyAllocation } from '#/data/queryapi/records'
import type { SubmitType } from '#/forms/required/RequiredFormQueue'
import { startRequiredFormsFlow } from '#/forms/required/startRequiredFormsFlow'
import { whileSessionLasts } from '#/state/session'
import { getUnfilledRequiredForms } from './getUnfilledRequiredForms'

/** Goes on when nothing is missing; else the worker is led through the forms of the shift first. */
export const afterRequiredForms = (submitType: SubmitType, allocation: LegacyAllocation, goOn: () => void) =>
  whileSessionLasts(async (here) => {
    const find = () => getUnfilledRequiredForms(allocation)
    const forms = await here(find())
    if (forms?.length) startRequiredFormsFlow(submitType, allocation, forms, find)
    else if (forms) goOn()
  })
