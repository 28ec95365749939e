/*
 * Draws a repeating field as a list of items that can be added and removed within limits. Two
 * lists run side by side: React keys in local state, which decide how many items show, and the
 * answers in the form's state under the field's path. The n-th key belongs to the n-th answer, so
 * adding and removing must keep both in step.
 */
import { List } from 'immutable'
import { useEffect, useMemo, useState } from 'react'
import { Icon } from '#/components/classic/Icon'
import { IconButton } from '#/components/classic/IconButton'
import { t } from '#/foundation/texts/translator'
import { Button } from '#/foundation/theme/olderKit'
import { ArrayItem } from './ArrayItem'
import { useDrawnPart } from './drawInSteps'
import type { PlacedFieldProps } from './FieldDefinition'
import { FieldFrame } from './FieldFrame'
import { FoldingPanel } from './FoldingPanel'
import { useForm } from './FormContext'
import { panelTitle } from './GroupField'
import { toAnswer } from './toFormValueMap'

/** More or less. */
const fieldsOfAnItem = 4

/**
 * Shared by the whole module and only ever raised, so a key is never handed out twice, not even
 * after a removal.
 */
let lastKey = 0
const makeKeys = (count: number) => Array.from({ length: count }, () => ++lastKey)

/** A question answered several times over. */
export function ArrayField({ metadata, path, ordinal }: PlacedFieldProps) {
  const { field: template, button_text, prefillValue } = metadata
  // One item is the default. A min_count of 0 allows an empty list unless the field is required,
  // which raises it to 1.
  const minCount = Math.max(metadata.min_count ?? 1, metadata.is_required ? 1 : 0)
  const maxCount = metadata.max_count ?? Infinity
  const { state, viewMode } = useForm()
  // The memo keeps the prefill the same object between renders; the effect below depends on it and
  // would otherwise run after each one.
  const prefill = useMemo(
    () => (template && prefillValue !== undefined ? toAnswer(template, prefillValue) : undefined),
    [template, prefillValue],
  )
  // An item keeps its key, and so its inputs, when an earlier one goes.
  const [keys, setKeys] = useState(() => {
    // Stored answers set the count, but never below the minimum: 3 answers with a minimum of 1
    // give 3 keys, none with a minimum of 2 give 2 blank items.
    const answers = state.answers.read(path)
    return makeKeys(Math.max(List.isList(answers) ? answers.size : 0, minCount))
  })
  // Only the items come from drawnKeys, which may still be short; limits and new indexes go by the
  // full keys.
  const drawnKeys = useDrawnPart(keys, fieldsOfAnItem)
  const [newestKey, setNewestKey] = useState<number>()

  // Answers that are already there stay untouched. Otherwise the path gets a List, so that later
  // writes by index have one to go into: empty without a prefill, or with a minimum of 2 the
  // prefill twice.
  useEffect(() => {
    const answers = state.answers.read(path)
    if (List.isList(answers) && !answers.isEmpty()) return
    state.setFieldValue(path, List(prefill === undefined ? [] : Array(minCount).fill(prefill)))
  }, [state, path, prefill, minCount])

  // Stands after the hooks, since React needs them to run in the same order on each render.
  if (!template) return null
  const isRoot = path.length === 1
  const canAddMore = viewMode === 'edit' && keys.length < maxCount
  const canRemove = viewMode === 'edit' && keys.length > minCount

  // Here keys is still the list from before the addition, so its length is the new item's index:
  // with 3 items the prefill goes to index 3. Without a prefill no answer is written yet.
  const add = () => {
    const [key] = makeKeys(1)
    setKeys([...keys, key!])
    setNewestKey(key)
    if (prefill !== undefined) state.setFieldValue([...path, keys.length], prefill)
  }
  // Takes the same index out of the keys and the answers; doing only one would set the later items
  // against the wrong answers.
  const remove = (index: number) => {
    setKeys(keys.toSpliced(index, 1))
    setNewestKey(undefined)
    state.removeItem(path, index)
  }

  // Nested items start folded once there are two or more, apart from the one just added.
  const items = drawnKeys.map((key, index) => (
    <ArrayItem
      key={key}
      {...{ template, index }}
      arrayPath={path}
      startExpanded={isRoot || keys.length < 2 || key === newestKey}
      isNew={key === newestKey}
      onRemove={canRemove ? () => remove(index) : undefined}
    />
  ))
  const addButton = canAddMore && (
    <Button
      className="add-new-button"
      variant="contained"
      color="secondary"
      fullWidth
      startIcon={<Icon name="addField" />}
      onClick={add}
    >
      {button_text || t('arrayfield.addnew')}
    </Button>
  )
  const whole = (
    <>
      {items}
      {addButton}
    </>
  )
  return (
    <FieldFrame {...{ metadata, path, ordinal }} holdsFields>
      {isRoot ? (
        <FoldingPanel
          title={panelTitle(template.title, ordinal)}
          path={path}
          startExpanded
          hasFoot
          actions={(unfold) =>
            canAddMore && (
              <IconButton
                name="addField"
                label={button_text || t('arrayfield.addnew')}
                onClick={() => {
                  // The panel may be folded when this button is pressed; unfolding it keeps the
                  // new item from arriving out of sight.
                  unfold()
                  add()
                }}
              />
            )
          }
        >
          {whole}
        </FoldingPanel>
      ) : (
        whole
      )}
    </FieldFrame>
  )
}
