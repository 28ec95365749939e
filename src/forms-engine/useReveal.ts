import { useEffect, useRef, useState } from 'react'
import type { FieldPath } from './FieldDefinition'
import { pathText } from './FieldFrame'

/** Brings a field of a form into view, once what hides it has unfolded. */
export function useReveal() {
  const form = useRef<HTMLDivElement>(null)
  const [path, reveal] = useState<FieldPath>()
  useEffect(() => {
    if (!path) return
    const field = form.current!.querySelector(`[data-path=${JSON.stringify(pathText(path))}]`)
    field?.scrollIntoView({ block: 'center' })
  }, [path])
  return { form, reveal }
}
