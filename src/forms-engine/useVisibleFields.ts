import { Map as PersistentMap } from 'immutable'
import { useDeferredValue, useMemo, useSyncExternalStore } from 'react'
import { ConditionsService } from './ConditionsService'
import type { FieldPath } from './FieldDefinition'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import type { FormState } from './FormState'
import type { FormValueMap } from './FormValueMap'

/** Which fields of a group show. They come and go right after the keystroke that decides it, not with it. */
export function useVisibleFields(
  state: FormState,
  fields: readonly FieldMetadata[],
  path: FieldPath,
): PersistentMap<FieldId, boolean> {
  const visibility = useMemo(() => {
    const answers = () => (state.answers.read(path) ?? PersistentMap()) as FormValueMap
    const conditions = new ConditionsService({ metadata: fields, value: answers() })
    return {
      current: () => conditions.isVisibleMap,
      watch(listener: () => void) {
        // Fields that answered as they mounted did so before anybody watched.
        conditions.updateValue(answers())
        const ends = [...conditions.conditionsMap.keys()].map((question) =>
          state.answers.watch([...path, question], () => {
            conditions.updateValue(answers(), question)
            listener()
          }),
        )
        return () => ends.forEach((end) => end())
      },
    }
  }, [state, fields, path])
  return useDeferredValue(useSyncExternalStore(visibility.watch, visibility.current))
}
