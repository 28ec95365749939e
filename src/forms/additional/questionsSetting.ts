import { getSettingValue } from '#/data/queryapi/reads/settingValue'
import type { FieldMetadata } from '#/forms-engine'
import { AppStore } from '#/state/stores/AppStore'

/** Questions of the tenant's own that go along with a record. */
export interface AdditionalQuestions {
  fields?: readonly FieldMetadata[]
}

const settings = {
  chargeableItem: {
    name: 'material_transaction_additional_questions',
    complaint: 'Unable to parse Chargeable Item additional question settings',
  },
  siteDiary: {
    name: 'site_diary_additional_questions',
    complaint: 'Unable to parse Site Diary additional question settings',
  },
}

/** For a form that can be open before they are known: undefined when they can't be read, null when the tenant asks nothing. */
export async function findAdditionalQuestions(
  of: keyof typeof settings,
): Promise<AdditionalQuestions | null | undefined> {
  const { name, complaint } = settings[of]
  const value = await getSettingValue(name)
  if (!value) return value === undefined ? undefined : null
  try {
    return JSON.parse(value) as AdditionalQuestions | null
  } catch (error) {
    AppStore.logError(new Error(complaint), { error })
    return null
  }
}

/** For who goes on without those that can't be read. */
export const getAdditionalQuestions = async (
  of: keyof typeof settings,
): Promise<AdditionalQuestions | null> => (await findAdditionalQuestions(of)) ?? null
