import { is } from 'immutable'
import { useCallback, useMemo, useRef, useState, useSyncExternalStore, type ComponentType } from 'react'
import type { AutocompleteItem, QueryParams } from './autocomplete/DataManager'
import type { FieldMetadata } from './FieldMetadata'
import type { FieldData, FieldProps } from './FieldProps'
import { useForm } from './FormContext'
import type { FormState } from './FormState'

type NarrowingAnswers = FieldData['fieldData']

const noItems: readonly AutocompleteItem[] = []

/** Gives a field the choices that it asks for, narrowed by the answers that its `field_data` names. */
export function fieldDataHof<Answer>(
  Component: ComponentType<FieldProps<Answer>>,
): ComponentType<FieldProps<Answer>> {
  return function WithFieldData(props) {
    const { state, findChoices } = useForm()
    const fieldData = useNarrowingAnswers(state, props.metadata.field_data)
    const [found, setFound] = useState({ within: fieldData, items: noItems })
    const newest = useRef(0)

    const onRequestData = useCallback(
      async (request: QueryParams) => {
        const mine = ++newest.current
        const items = await findChoices?.({ ...request, fieldData })
        // The answer to an older text may come last.
        if (items && mine === newest.current) setFound({ within: fieldData, items })
      },
      [findChoices, fieldData],
    )
    // Choices within another client are none of this one.
    const autocomplete = found.within === fieldData ? found.items : noItems
    const data = useMemo(() => ({ autocomplete, fieldData }), [autocomplete, fieldData])
    return <Component {...props} data={data} onRequestData={findChoices && onRequestData} />
  }
}

/** Stays the same object until one of the answers changes, also where a host writes its field list anew each time. */
function useNarrowingAnswers(state: FormState, sources: FieldMetadata['field_data'] = {}): NarrowingAnswers {
  const sourcesText = JSON.stringify(sources)
  const narrowing = useMemo(() => {
    const paths = Object.entries(JSON.parse(sourcesText) as typeof sources)
    let latest: NarrowingAnswers = {}
    return {
      read() {
        const read = Object.fromEntries(paths.map(([name, path]) => [name, state.answers.read(path)]))
        const isSame = paths.every(([name]) => is(latest[name], read[name]))
        if (!isSame) latest = read as NarrowingAnswers
        return latest
      },
      watch(listener: () => void) {
        const ends = paths.map(([, path]) => state.answers.watch(path, listener))
        return () => ends.forEach((end) => end())
      },
    }
  }, [state, sourcesText])
  return useSyncExternalStore(narrowing.watch, narrowing.read)
}
