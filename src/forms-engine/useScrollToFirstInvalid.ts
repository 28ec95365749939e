import { useCallback, useEffect, useRef, useState } from 'react'
import { findFirstInvalid } from './checkValidation'
import type { FieldPath } from './FieldDefinition'
import { pathText } from './FieldFrame'
import type { FieldMetadata } from './FieldMetadata'
import type { InvalidMessages } from './FormValueMap'

/** Brings the first field of a form that is wrong into view, once what hides it has unfolded. */
export function useScrollToFirstInvalid(metadata: readonly FieldMetadata[]) {
  const form = useRef<HTMLDivElement>(null)
  const [path, setPath] = useState<FieldPath>()
  const scrollToFirstInvalid = useCallback(
    (messages: InvalidMessages) => setPath(findFirstInvalid(metadata, messages)),
    [metadata],
  )
  useEffect(() => {
    if (!path) return
    const field = form.current!.querySelector(`[data-path=${JSON.stringify(pathText(path))}]`)
    field?.scrollIntoView({ block: 'center' })
  }, [path])
  return { form, scrollToFirstInvalid }
}
