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

/** Null when the tenant asks nothing, or when it can't be read. */
export async function getAdditionalQuestions(of: keyof typeof settings): Promise<AdditionalQuestions | null> {
  const { name, complaint } = settings[of]
  const value = await getSettingValue(name)
  if (!value) return null
  try {
    return JSON.parse(value) as AdditionalQuestions | null
  } catch (error) {
    AppStore.logError(new Error(complaint), { error })
    return null
  }
}
