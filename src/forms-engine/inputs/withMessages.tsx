import type { ComponentType } from 'react'
import { FieldMessages } from '../fields/FieldMessages'
import type { FieldProps } from '../FieldProps'

/** Makes a field of an input: what is wrong with the answer stands under it. */
export function withMessages<Answer>(
  Input: ComponentType<FieldProps<Answer> & { hasError?: boolean }>,
): ComponentType<FieldProps<Answer>> {
  return function FieldWithMessages(props) {
    const { invalidMsgs } = props
    return (
      <>
        <Input {...props} hasError={invalidMsgs.size > 0} />
        <FieldMessages messages={invalidMsgs} />
      </>
    )
  }
}
