import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { toChoice, type LegacyChargeableItemValues } from '#/chargeable-items/legacyChargeableItemValues'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import type { ResultDataEntry } from '#/forms-engine'
import type { AdditionalQuestions } from '#/forms/additional/questionsSetting'
import type { DiaryMaterial } from '../models/diaryRecords'
import type { Named } from '../models/TimeBlock'

const toNamed = (choice: SelectableItem | null): Named | null =>
  choice && { id: Number(choice.value), name: choice.primary as string }

/** A rate that nobody has typed is the material's own. */
export function materialTransactionFromForm(values: LegacyChargeableItemValues): Omit<DiaryMaterial, 'id'> {
  const { material, docketImage, docketNumber, docketDate, additionalQuestions, additionalAnswers } = values
  return {
    material: toNamed(material)!,
    quantity: Number(values.quantity),
    rate: Number(values.rate) || (DataStore.materials.get(material!.value)?.rate ?? Number(values.rate)),
    workItemCode: toNamed(values.workItemCode),
    asset: toNamed(values.asset),
    supplier: toNamed(values.supplier),
    docket: docketImage && { image: docketImage, number: docketNumber ?? null, date: docketDate ?? null },
    comments: values.comments,
    additionalQuestions: additionalQuestions && { fields: [...(additionalQuestions.fields ?? [])] },
    additionalAnswers: additionalAnswers && [...additionalAnswers],
  }
}

/** The item keeps its own questions, whatever the tenant asks by now. */
export const materialTransactionToForm = (
  item: DiaryMaterial,
  /** "YYYY-MM-DD" */
  diaryDate: string,
): LegacyChargeableItemValues => ({
  material: toChoice(item.material),
  quantity: item.quantity,
  rate: item.rate ?? 0,
  workItemCode: toChoice(item.workItemCode ?? null),
  asset: toChoice(item.asset),
  supplier: toChoice(item.supplier),
  docketImage: item.docket?.image ?? null,
  docketNumber: item.docket?.number ?? '',
  docketDate: item.docket?.date ?? diaryDate,
  comments: item.comments ?? '',
  additionalAnswers: item.additionalAnswers as ResultDataEntry[] | null,
  additionalQuestions: (item.additionalQuestions as AdditionalQuestions | null) ?? null,
})
