/*
 * Draws one item of a repeating field at its index in the array. A group type gets a folding panel
 * with its fields inside; another type is drawn by the component that the definitions store gives
 * for it. Either way the answers lie under the array's path plus the index, and the remove button
 * shows only when the parent allows removal.
 */
import { useMemo } from 'react'
import { IconButton } from '#/components/classic/IconButton'
import type { FieldPath } from './FieldDefinition'
import { FieldGroup } from './FieldGroup'
import type { FieldMetadata } from './FieldMetadata'
import { isGroupType } from './fieldTypes'
import { FoldingPanel } from './FoldingPanel'
import { useForm } from './FormContext'
import { numbered } from './GroupField'
import './ArrayItem.css'

interface ArrayItemProps {
  template: FieldMetadata
  arrayPath: FieldPath
  index: number
  startExpanded: boolean
  isNew: boolean
  onRemove?: () => void
}

/** One answer of a repeating field. */
export function ArrayItem({ template, arrayPath, index, startExpanded, isNew, onRemove }: ArrayItemProps) {
  const { ordinalType, fieldDefinitionsStore } = useForm()
  // A new array on each render would count as a changed path, and a nested ArrayField would run
  // its effect again each time.
  const path = useMemo(() => [...arrayPath, index], [arrayPath, index])
  // The index replaces the template's id, so the metadata's id agrees with the last part of the
  // path.
  const { Component, metadata } = useMemo(
    () => fieldDefinitionsStore.getFieldDefinition({ ...template, id: index }),
    [fieldDefinitionsStore, template, index],
  )
  // Indexes start at 0 and numbers at 1, so the item at index 2 is number 3.
  const ordinal = ordinalType === 'numeric' ? index + 1 : undefined
  const removeButton = onRemove && <IconButton name="clear" label="delete" onClick={onRemove} />
  return (
    <div className="array-iteration">
      {isGroupType(template.type) ? (
        <FoldingPanel
          title={numbered('common.Answer', ordinal)}
          {...{ path, startExpanded, isNew }}
          actions={() => removeButton}
        >
          <FieldGroup fields={template.fields ?? noFields} path={path}>
            {template.template}
          </FieldGroup>
        </FoldingPanel>
      ) : (
        <>
          <Component {...{ metadata, path, ordinal }} />
          {removeButton}
        </>
      )}
    </div>
  )
}

/**
 * One shared array, so that a group without fields gets the same one on each render.
 */
const noFields: readonly FieldMetadata[] = []
