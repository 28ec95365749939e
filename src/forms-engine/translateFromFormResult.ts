import { fromJS, List, Map as PersistentMap } from 'immutable'
import type { FieldId } from './FieldMetadata'
import type { FormMetadata } from './FormMetadata'
import type { ResultDataEntry, StoredFormResult } from './FormResult'
import type { FormValueMap } from './FormValueMap'
import { buildTopLevelFields, type TopLevelFieldType } from './topLevelFields'

type Reader = (entry: ResultDataEntry) => unknown

const readFiles: Reader = ({ attachments = [], filenames, filepaths }) =>
  List(
    attachments.map((data, at) =>
      PersistentMap({
        data,
        filename: filenames ? filenames[at] : 'Unnamed File',
        path: filepaths ? filepaths[at] : '',
      }),
    ),
  )

const readSpan: Reader = ({ value1, value2, calculation }) =>
  PersistentMap({ value1, value2, ...(calculation ? { calculation: fromJS(calculation) } : {}) })

/** By the key that tells an entry's family; every other entry holds its answer as it is. */
const readers: Record<string, Reader> = {
  '$type:radio': ({ value, other }) => other || value,
  '$type:checkbox': ({ value, other }) => List([...listOf(value), ...(other ? [other] : [])]),
  '$type:signature': ({ attachment }) => attachment,
  '$type:imagecapture': readFiles,
  '$type:file': readFiles,
  '$type:dropahead': ({ value, label }) => (value ? PersistentMap({ value, label }) : null),
  '$type:chipahead': ({ value }) => (listOf(value).length > 0 ? fromJS(value) : null),
  '$type:array': ({ results }) => (results ? List(results.map(getFieldValue)) : null),
  '$type:numberspan': readSpan,
  '$type:datespan': readSpan,
  '$type:datetimespan': readSpan,
  '$type:timespan': readSpan,
  '$type:shift': ({ value1, value2, break_time }) =>
    PersistentMap({ value1, value2, ...(break_time ? { break_time } : {}) }),
  '$type:fieldgroup': ({ results }) => (results ? readEntries(results) : null),
}

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** The answer that an entry of a form result holds. */
export function getFieldValue(entry: ResultDataEntry): unknown {
  const key = Object.keys(entry).find((name) => Object.hasOwn(readers, name))
  return key ? readers[key]!(entry) : fromJS(entry.value)
}

const readEntries = (entries: readonly ResultDataEntry[]): FormValueMap =>
  PersistentMap<FieldId, unknown>(entries.map((entry) => [entry.field_id, getFieldValue(entry)]))

function readEntity(entity: object | null): unknown {
  const { id, label } = { id: undefined, label: undefined, ...entity }
  return entity && PersistentMap({ value: String(id), label })
}

/** The answers of a stored result, as the fields hold them; those to the records ahead of the questions only if asked for. */
export function translateFromFormResult(
  result: StoredFormResult | null | undefined,
  form?: FormMetadata,
): FormValueMap {
  if (!result) return PersistentMap()
  const asked = form ? buildTopLevelFields(form).map(({ id }) => id as TopLevelFieldType) : []
  return readEntries((result.result_data ?? []) as readonly ResultDataEntry[]).merge(
    asked.flatMap((type) => {
      const entity = result[type]
      return entity === undefined ? [] : [[type, readEntity(entity)] as const]
    }),
  )
}
