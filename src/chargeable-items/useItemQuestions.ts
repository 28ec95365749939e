import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { type AdditionalQuestions, findAdditionalQuestions } from '#/forms/additional/questionsSetting'

type Found = Pick<AdditionalQuestions, 'fields'>

const read = async (): Promise<Found | null> => {
  const found = await findAdditionalQuestions('chargeableItem')
  return found === undefined ? null : (found ?? {})
}
const readNone = async (): Promise<Found> => ({})

/**
 * What the tenant wants to know of a chargeable item besides. Null while it can't be read: that is tried again, and the
 * questions come into the open form.
 */
export const useItemQuestions = (isAsking: boolean): Found | null | undefined =>
  useRecord(isAsking ? read : readNone, 'chargeableItem')
