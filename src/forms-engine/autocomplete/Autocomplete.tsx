/*
 * Joins an input that shows the chosen items with a picker that searches for more, laid out as a
 * dialog or as a panel under the field. The host owns the selection and the search results; only
 * the open state and the typed text live here. A choice goes to the host first and then closes the
 * picker, unless several may be chosen. Leaving the picker from outside first offers the typed
 * text as a choice.
 */
import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { classNames } from '#/components/kit/classNames'
import { t } from '#/foundation/texts/translator'
import { useAppTheme } from '#/foundation/theme'
import { AutocompleteBase, type PickerProps } from './AutocompleteBase'
import { DisplayInput } from './DisplayInput'
import { PickerDialog } from './PickerDialog'
import './Autocomplete.css'

export interface AutocompleteProps<Item> extends PickerProps<Item> {
  selected: readonly Item[]
  onDeselect: (item: Item) => void
  clearSelect: () => void
  getSelectedListItemDisplay: (item: Item) => string
  getSelectedInputDisplay: (item: Item) => string
  /** Stands between the chosen items in the display input. */
  displayDeliminator?: string
  label?: ReactNode
  /** "mobile" lifts the picker over the page, anything else opens it under the field; the theme's when left out. */
  platform?: string
  dialogCloseLabel?: string
  openOnMount?: boolean
  onClose?: () => void
  /** Only the picker, without the input that shows what is chosen. */
  hideDisplay?: boolean
  disabled?: boolean
  hasError?: boolean
  classes?: { root?: string; panel?: string }
}

/** Searches for one item or several, and shows what is chosen. */
export function Autocomplete<Item>({
  getSelectedInputDisplay,
  displayDeliminator = ', ',
  label,
  platform,
  dialogCloseLabel = t('common.Cancel'),
  openOnMount = false,
  onClose,
  hideDisplay = false,
  disabled = false,
  hasError,
  classes = {},
  ...picker
}: AutocompleteProps<Item>) {
  const theme = useAppTheme()
  const isMobile = (platform ?? theme.platform) === 'mobile'
  // openOnMount counts for the first render only; later changes neither open nor close the picker.
  const [open, setOpen] = useState(openOnMount)
  const { selected, placeholder } = picker

  // A ref, because nothing drawn here depends on the text and closing needs the latest one.
  const typed = useRef('')
  const search = (text: string) => {
    typed.current = text
    picker.onSearch(text)
  }
  const handleClose = () => {
    if (!open) return
    setOpen(false)
    // Resets the typed text as well, so that it can not be taken again at the next closing.
    search('')
    onClose?.()
  }
  const takeTypedAndClose = () => {
    const text = typed.current.trim()
    const isNew = !selected.some((item) => picker.getSelectedListItemDisplay(item) === text)
    // Text is dropped when it equals the label of a chosen item, or when the host does not confirm
    // it as whole. The unwrapped onSelectText is called, as the closing follows in any case.
    if (isNew && picker.isWholeText?.(text)) picker.onSelectText?.(text)
    handleClose()
  }
  // The comma after Choice keeps the type parameter from being read as a JSX tag.
  const closing =
    <Choice,>(select: (choice: Choice) => void) =>
    (choice: Choice) => {
      select(choice)
      if (!picker.selectMultiple) handleClose()
    }
  // The handlers after the spread replace the host's own. This handleClose discards typed text,
  // unlike leaving from outside.
  const base = (
    <AutocompleteBase
      {...picker}
      onSearch={search}
      onSelect={closing(picker.onSelect)}
      onSelectText={picker.onSelectText && closing(picker.onSelectText)}
      handleClose={handleClose}
    />
  )

  return (
    <div className={classNames('autocomplete', classes.root)}>
      {!hideDisplay && (
        <DisplayInput
          text={selected.map(getSelectedInputDisplay).join(displayDeliminator)}
          onOpen={() => !disabled && setOpen(true)}
          canClear={selected.length > 0 && !disabled}
          onClear={picker.clearSelect}
          {...{ label, placeholder, disabled, hasError }}
        />
      )}
      {isMobile ? (
        <PickerDialog open={open} onClose={takeTypedAndClose} closeLabel={dialogCloseLabel}>
          {base}
        </PickerDialog>
      ) : (
        open && (
          <Panel className={classes.panel} onTapOutside={takeTypedAndClose}>
            {base}
          </Panel>
        )
      )}
    </div>
  )
}

/** Lies over what follows the field. */
function Panel({
  className,
  onTapOutside,
  children,
}: {
  className?: string
  onTapOutside: () => void
  children: ReactNode
}) {
  const box = useRef<HTMLDivElement>(null)
  // Lets the listener, attached once, call the newest handler; otherwise it would compare typed
  // text with the selection of the first render.
  const leave = useEffectEvent(onTapOutside)
  useEffect(() => {
    const tap = ({ target }: PointerEvent) => {
      if (!box.current?.contains(target as Node)) leave()
    }
    // The panel is mounted only while open, so the listener lives no longer than that.
    document.addEventListener('pointerdown', tap)
    return () => document.removeEventListener('pointerdown', tap)
  }, [])
  return (
    <div ref={box} className={classNames('autocomplete-panel', className)}>
      {children}
    </div>
  )
}
