import { is } from 'immutable'
import { useLayoutEffect, useRef, useState } from 'react'
import type { FieldDefinitionsStore } from './FieldDefinitionsStore'
import type { FormProps } from './FormProps'
import { FormState } from './FormState'
import type { FormChange, FormValueMap } from './FormValueMap'
import { toFormValueMap } from './toFormValueMap'
import { useSteady } from '#/foundation/hooks'

interface Given extends Pick<FormProps, 'metadata' | 'value' | 'onChange' | 'onChangeMap'> {
  startsEmpty: boolean
}

/** A form's own answers: they follow each new value of the host, and the host hears of each change. */
export function useFormState(
  { metadata, value, startsEmpty, ...host }: Given,
  fieldDefinitionsStore: FieldDefinitionsStore,
): FormState {
  const report = useSteady((answers: FormValueMap, change?: FormChange) => {
    host.onChangeMap?.(answers, change)
    host.onChange?.(answers.toJS(), change)
  })
  const [state] = useState(() => {
    const first = toFormValueMap(metadata, (!startsEmpty && value) || {})
    return new FormState(fieldDefinitionsStore.withDefaults(metadata, first), report)
  })

  const followed = useRef(value)
  // Before anything can be typed again: a value that comes later would take the newest letters back.
  useLayoutEffect(() => {
    state.setFields(metadata)
    const isNew = value !== undefined && value !== followed.current
    followed.current = value
    const answers = fieldDefinitionsStore.withDefaults(
      metadata,
      isNew ? toFormValueMap(metadata, value) : state.answers.value,
    )
    if (!is(answers, state.answers.value)) state.answers.replace(answers)
  }, [state, fieldDefinitionsStore, metadata, value])
  return state
}
