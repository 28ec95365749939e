import { Map as PersistentMap } from 'immutable'
import { definitionOf } from './fieldDefinitions'
import type { FormMetadata } from './FormMetadata'
import { entryTypes, type ResultDataEntry, type StoredFormResult } from './FormResult'
import type { FormValueMap } from './FormValueMap'
import { plain, readEntries } from './keptAnswers'
import { buildTopLevelFields, type TopLevelFieldType } from './topLevelFields'

/** The answer that an entry of a form result holds. */
function getFieldValue(entry: ResultDataEntry): unknown {
  const { kept } = entryTypes(entry).map(definitionOf).find(Boolean) ?? { kept: plain }
  return kept.read(entry, getFieldValue)
}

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
  return readEntries((result.result_data ?? []) as readonly ResultDataEntry[], getFieldValue).merge(
    asked.flatMap((type) => {
      const entity = result[type]
      return entity === undefined ? [] : [[type, readEntity(entity)] as const]
    }),
  )
}
