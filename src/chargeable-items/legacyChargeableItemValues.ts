/*
 * Carries an item between its stored record and the older form, and checks the form's values. A
 * new item starts from `newLegacyItem`, a stored one from `toLegacyItem`; `fromLegacyItem` makes
 * the fields of a write from either. It leaves out the order, which the caller has to add. Ids are
 * strings while they are in the form and numbers in the record.
 */
import { formValidators, type Validator } from '#/components/classic/fields/formValidators'
import { validateForm } from '#/components/classic/fields/validateForm'
import type { UploadedImage } from '#/components/classic/fields/useUploadedImage'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import type { MaterialTransaction } from '#/data/queryapi/records'
import type { MaterialTransactionFields } from '#/data/queryapi/writes/materialTransactions'
import type { ResultDataEntry } from '#/forms-engine'
import type { AdditionalQuestions } from '#/forms/additional/questionsSetting'
import { hasUnansweredRequiredFields } from '#/forms/answers/answers'
import { t } from '#/foundation/texts/translator'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { shownDocket } from './otherDockets'

/** What the older form edits. The ids of what is chosen are database ids. */
export interface LegacyChargeableItemValues {
  material: SelectableItem | null
  /**
   * May be the text of an input: `fromLegacyItem` makes a number of it, so "2.5" is sent as 2.5.
   */
  quantity: number | string
  rate: number | string
  docketImage: UploadedImage | null
  docketNumber?: string | null
  docketDate?: string | null
  asset: SelectableItem | null
  supplier: SelectableItem | null
  workItemCode: SelectableItem | null
  comments: string
  additionalAnswers?: readonly ResultDataEntry[] | null
  /** Null when the tenant asks nothing. */
  additionalQuestions: AdditionalQuestions | null
}

/**
 * `additionalAnswers` is left out here, so neither answers nor questions are sent until the form
 * has set some.
 */
export const newLegacyItem = (
  additionalQuestions: AdditionalQuestions | null,
): LegacyChargeableItemValues => ({
  material: null,
  quantity: 1,
  rate: 1,
  docketImage: null,
  asset: null,
  supplier: null,
  workItemCode: null,
  comments: '',
  additionalQuestions,
})

/**
 * { id: 5, name: 'Pump' } becomes { value: '5', primary: 'Pump' }, and null stays null.
 * `toReference` goes the other way and needs only the value.
 */
export const toChoice = (record: { id: number; name: string } | null): SelectableItem | null =>
  record && { value: String(record.id), primary: record.name }

/** The item keeps its own questions, whatever the tenant asks by now. */
export function toLegacyItem(item: MaterialTransaction): LegacyChargeableItemValues {
  // Undefined when no docket has a picture: the form then starts without number and date, even if
  // a docket without a picture has them.
  const docket = shownDocket(item)
  // The stored address serves as `s3Path` too, because `fromLegacyItem` sends the shown docket
  // only when it has one. An untouched picture thus goes back under the path it came with.
  return {
    material: toChoice(item.material),
    quantity: item.quantity,
    rate: item.rate ?? 0,
    docketImage: docket?.image
      ? { name: 'uploaded_docket.jpg', url: docket.image, s3Path: docket.image }
      : null,
    docketNumber: docket?.number,
    docketDate: docket?.docket_date,
    asset: toChoice(item.asset),
    supplier: toChoice(item.supplier),
    workItemCode: null,
    comments: item.comments ?? '',
    additionalAnswers: item.additional_answers as ResultDataEntry[] | null,
    additionalQuestions: item.additional_questions as AdditionalQuestions | null,
  }
}

/**
 * Null is passed on, so a cleared asset or supplier is sent as null and not left out.
 */
const toReference = (choice: SelectableItem | null) => choice && { id: Number(choice.value) }

/** Of several dockets the form shows the first one; the others stay as they are. */
export function fromLegacyItem(
  values: LegacyChargeableItemValues,
  otherDockets: MaterialTransactionFields['dockets'] = [],
): Omit<MaterialTransactionFields, 'order'> {
  // A material must have been chosen by now: the conversion throws on null.
  const { docketImage, docketNumber, docketDate, additionalAnswers, additionalQuestions } = values
  // Without an `s3Path` the shown docket is dropped together with its number and date, and
  // `dockets` holds just the others. Questions go along only with answers: null leaves out both
  // keys, while an empty array still sends both.
  return {
    material: { id: Number(values.material!.value) },
    quantity: Number(values.quantity),
    rate: Number(values.rate),
    asset: toReference(values.asset),
    supplier: toReference(values.supplier),
    dockets: [
      ...(docketImage?.s3Path
        ? [
            {
              image: { filename: docketImage.name, path: docketImage.s3Path },
              number: docketNumber,
              docket_date: docketDate,
            },
          ]
        : []),
      ...otherDockets,
    ],
    comments: values.comments,
    ...(additionalAnswers && {
      additional_answers: additionalAnswers,
      additional_questions: additionalQuestions ?? undefined,
    }),
  }
}

/**
 * Null means that there is nothing to complain of, which is also the result when there are no
 * questions.
 */
const isAnswered: Validator<LegacyChargeableItemValues['additionalAnswers'], LegacyChargeableItemValues> = (
  answers,
  { additionalQuestions },
) =>
  additionalQuestions && hasUnansweredRequiredFields(additionalQuestions, answers)
    ? t('forms.incompleteQuestionsBelow')
    : null

/**
 * The rate is checked only while its setting is on. With the setting off, the 0 that
 * `toLegacyItem` gives for a missing rate passes.
 */
export const validateLegacyItem = (values: LegacyChargeableItemValues) =>
  validateForm(values, {
    quantity: [formValidators.isPositive],
    ...(AppStore.settingIsTrue(PlatformSettingKey.showChargeableItemRate) && {
      // A typed "0" is no rate either.
      rate: [(rate) => formValidators.isRequired(Number(rate), values)],
    }),
    additionalAnswers: [isAnswered],
  })
