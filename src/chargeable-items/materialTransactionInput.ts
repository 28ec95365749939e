/*
 * Converts a record into what the form edits, and the form's values into the input of a write.
 * Database ids become global ids on the way in and are decoded on the way out. The form holds a
 * single docket, so a change needs the original item as well, from which the other dockets are
 * added.
 */
import type { MaterialTransaction } from '#/data/queryapi/records'
import type { MaterialTransactionFields } from '#/data/queryapi/writes/materialTransactions'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import { decodeGlobalId, encodeGlobalId } from '#/util/globalId'
import type { ChargeableItemFormValues } from './chargeableItemValues'
import { otherDockets, shownDocket } from './otherDockets'

type Named = { id: number; name: string } | null

/**
 * The type name becomes part of the global id, so it has to be that of the record. Null stays
 * null.
 */
const toLinked = (typeName: string, record: Named) =>
  record && { id: encodeGlobalId(typeName, record.id)!, name: record.name }

/** A record of the query API, as the form edits it. */
export function toChargeableItemFormValues(item: MaterialTransaction): ChargeableItemFormValues {
  const { id, quantity, rate, material, comments, additional_answers, additional_questions } = item
  // Without a picture on any docket this is undefined, and the form starts with no docket and
  // empty texts.
  const docket = shownDocket(item)
  return {
    id: String(id),
    quantity,
    rate,
    material: { ...toLinked('Material', material)!, rate: material.rate },
    activity: toLinked('Activity', item.activity),
    asset: toLinked('Asset', item.asset),
    supplier: toLinked('Supplier', item.supplier),
    comments: comments ?? '',
    capturedDocket: docket ? { url: docket.image } : null,
    docketNumber: docket?.number ?? '',
    docketDate: docket?.docket_date ?? '',
    form: additional_questions?.fields
      ? {
          answers: (additional_answers as ResultDataEntry[] | null) ?? [],
          questions: additional_questions.fields as FieldMetadata[],
        }
      : null,
  }
}

/**
 * Null and undefined both give null: a link that is not set is sent as such, not left out.
 */
const toReference = (linked: { id: string } | null | undefined) =>
  linked ? { id: decodeGlobalId(linked.id) } : null

interface DocketFile {
  filename?: string
  path: string
}

/** What the query API takes. `uploaded` is where a new photo of the docket lies; a kept one is sent as it came. */
export function toMaterialTransactionInput(
  values: ChargeableItemFormValues,
  orderId: number,
  uploaded?: DocketFile,
  item?: MaterialTransaction,
): MaterialTransactionFields {
  const { capturedDocket: docket, form } = values
  // Only a stored docket has a `url`; a picked image gives undefined here and counts once it is
  // uploaded.
  const kept = docket && 'url' in docket && docket.url ? { path: docket.url } : undefined
  // A new upload goes before the kept picture, but a removed docket has no image whatever was
  // uploaded.
  const image = docket ? (uploaded ?? kept) : undefined
  // No image means no entry for the shown docket, number and date included. When `form` is null,
  // both keys for questions are absent, not empty.
  return {
    material: { id: decodeGlobalId(values.material.id) },
    order: { id: orderId },
    quantity: values.quantity,
    rate: values.rate ?? 0,
    activity: toReference(values.activity),
    asset: toReference(values.asset),
    supplier: toReference(values.supplier),
    comments: values.comments,
    dockets: [
      ...(image ? [{ image, number: values.docketNumber, docket_date: values.docketDate }] : []),
      ...(item ? otherDockets(item) : []),
    ],
    ...(form && {
      additional_answers: form.answers ?? [],
      additional_questions: { fields: form.questions },
    }),
  }
}
