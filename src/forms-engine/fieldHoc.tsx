import { List } from 'immutable'
import { memo, useCallback, useLayoutEffect, useRef, type ComponentType } from 'react'
import type { FieldDefinition, FieldPath, PlacedFieldProps } from './FieldDefinition'
import { fieldDataHof } from './fieldDataHof'
import { FieldFrame } from './FieldFrame'
import type { FieldMessages } from './FormValueMap'
import { useForm } from './FormContext'
import { useWatched } from './useWatched'

/** Gives a field's component its place in a form: question and number around it, answer and messages into it. */
export function fieldHoc(definition: FieldDefinition): ComponentType<PlacedFieldProps> {
  if (definition.withoutFieldHoc) return definition.Component
  const { defaultValue, requiresData } = definition
  const Component = requiresData ? fieldDataHof(definition.Component) : definition.Component

  // Apart from its number, which changes whenever a field before it comes or goes.
  const Answer = memo(function Answer({ metadata, path }: PlacedFieldProps) {
    const { state, viewMode, online, services } = useForm()
    const answer = useWatched(state.answers, path)
    const messages = useWatched(state.messages, path)
    const onChange = useSetAnswer(path)
    return (
      <Component
        {...services}
        {...{ metadata, onChange, viewMode, online }}
        value={answer ?? defaultValue}
        invalidMsgs={List.isList(messages) ? (messages as FieldMessages) : noMessages}
      />
    )
  })

  return memo(function Field({ metadata, path, ordinal }) {
    return (
      <FieldFrame {...{ metadata, path, ordinal }}>
        <Answer {...{ metadata, path }} />
      </FieldFrame>
    )
  })
}

const noMessages: FieldMessages = List()

/** An upload may end after its item has moved up, or is gone. */
function useSetAnswer(path: FieldPath) {
  const { state } = useForm()
  const newestPath = useRef<FieldPath | null>(path)
  useLayoutEffect(() => {
    newestPath.current = path
    return () => {
      newestPath.current = null
    }
  }, [path])
  return useCallback(
    (answer: unknown) => newestPath.current && state.setFieldValue(newestPath.current, answer),
    [state],
  )
}
