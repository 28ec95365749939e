import { List } from 'immutable'
import { memo, useLayoutEffect, useMemo, useState, type ComponentType } from 'react'
import type { FieldPath, PlacedFieldProps } from './FieldDefinition'
import { FieldFrame } from './FieldFrame'
import type { FieldProps } from './FieldProps'
import type { FieldMessages } from './FormValueMap'
import { useForm } from './FormContext'
import { useWatched } from './useWatched'

/** Gives a field's component its place in a form: question and number around it, answer and messages into it. */
export function fieldHoc(
  Component: ComponentType<FieldProps>,
  defaultValue: unknown,
): ComponentType<PlacedFieldProps> {
  // Apart from its number, which changes whenever a field before it comes or goes.
  const Answer = memo(function Answer({ metadata, path }: PlacedFieldProps) {
    const { state, viewMode, online, services } = useForm()
    const answer = useWatched(state.answers, path)
    const messages = useWatched(state.messages, path)
    const { onChange, onArrival } = useSetAnswer(path, defaultValue)
    return (
      <Component
        {...services}
        {...{ metadata, onChange, onArrival, viewMode, online }}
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

/** Something may arrive after the field's item has moved up, or is gone. */
function useSetAnswer(path: FieldPath, defaultValue: unknown) {
  const { state } = useForm()
  const [place] = useState(() => state.placeOf(path))
  useLayoutEffect(() => place.moveTo(path), [place, path])
  return useMemo(() => {
    const onArrival = (addTo: (newest: unknown) => unknown) => {
      const now = place.find()
      if (now) state.setFieldValue(now, addTo(state.answers.read(now) ?? defaultValue))
    }
    return { onArrival, onChange: (answer: unknown) => onArrival(() => answer) }
  }, [state, place, defaultValue])
}
