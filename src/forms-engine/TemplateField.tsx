import { createContext, use, useLayoutEffect, useState, type ReactNode } from 'react'
import type { FieldId } from './FieldMetadata'

interface Layout {
  fields: ReadonlyMap<FieldId, ReactNode>
  /** The fields that have a place of their own in the layout. */
  placedIds: ReadonlySet<FieldId>
  place: (id: FieldId) => () => void
}

const LayoutContext = createContext<Layout | null>(null)

interface TemplateLayoutProps {
  fields: ReadonlyMap<FieldId, ReactNode>
  children: ReactNode
}

/** A layout of a group's fields. */
export function TemplateLayout({ fields, children }: TemplateLayoutProps) {
  const [placedIds, setPlacedIds] = useState<ReadonlySet<FieldId>>(new Set())
  const [place] = useState(() => (id: FieldId) => {
    setPlacedIds((placed) => new Set([...placed, id]))
    return () => setPlacedIds((placed) => new Set([...placed].filter((other) => other !== id)))
  })
  return <LayoutContext value={{ fields, placedIds, place }}>{children}</LayoutContext>
}

/** One field by its id, all of them, or those that the layout places nowhere else. */
export function TemplateField({ fieldId, all = false }: { fieldId?: FieldId; all?: boolean }) {
  const layout = use(LayoutContext)
  if (!layout) throw new Error('A field is placed outside of a form’s layout')
  const { fields, placedIds, place } = layout
  useLayoutEffect(() => (fieldId === undefined ? undefined : place(fieldId)), [fieldId, place])
  if (fieldId !== undefined) return fields.get(fieldId)
  return [...fields].filter(([id]) => all || !placedIds.has(id)).map(([, field]) => field)
}
