import { useMemo, type ReactNode } from 'react'
import { useDrawnPart } from './drawInSteps'
import type { FieldPath } from './FieldDefinition'
import type { FieldEntry } from './FieldDefinitionsStore'
import type { FieldMetadata } from './FieldMetadata'
import { useForm } from './FormContext'
import { TemplateLayout } from './TemplateField'
import { useVisibleFields } from './useVisibleFields'

interface FieldGroupProps {
  fields: readonly FieldMetadata[]
  path: FieldPath
  /** A layout in which `TemplateField` places the fields; without one they stand one under the other. */
  children?: ReactNode
}

interface PlacedField extends FieldEntry {
  path: FieldPath
}

/** The fields of a form, of a group or of one item of a repeating field. */
export function FieldGroup({ fields, path, children }: FieldGroupProps) {
  const { state, fieldDefinitionsStore, ordinalType } = useForm()
  const placed = useMemo(
    () => fieldDefinitionsStore.getFields(fields).map((entry) => ({ ...entry, path: [...path, entry.id] })),
    [fieldDefinitionsStore, fields, path],
  )
  const isVisible = useVisibleFields(state, fields, path)
  const shown = useDrawnPart(placed.filter(({ id }) => isVisible.get(id, true)))
  const elements = numberQuestions(shown).map(({ id, Component, metadata, path: place, ordinal }) => (
    <Component
      key={keyOf(id)}
      path={place}
      ordinal={ordinalType === 'numeric' ? ordinal : undefined}
      {...{ metadata }}
    />
  ))
  if (!children) return elements
  return (
    <TemplateLayout fields={new Map(shown.map(({ id }, at) => [id, elements[at]]))}>
      {children}
    </TemplateLayout>
  )
}

/** React takes a number and its text for one key. */
const keyOf = (id: FieldMetadata['id']) => `${typeof id} ${id}`

/** A heading carries the number of the question before it, which nobody sees. */
function numberQuestions(shown: readonly PlacedField[]): (PlacedField & { ordinal: number })[] {
  let ordinal = 0
  return shown.map((field) => ({
    ...field,
    ordinal: field.metadata.type === 'heading' ? ordinal : ++ordinal,
  }))
}
