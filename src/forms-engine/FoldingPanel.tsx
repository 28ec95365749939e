import { useEffect, useRef, useState, type ReactNode } from 'react'
import { IconButton } from '#/components/classic/IconButton'
import { t } from '#/foundation/texts/translator'
import { checkValidation } from './checkValidation'
import type { FieldPath } from './FieldDefinition'
import { useForm } from './FormContext'
import type { InvalidMessages } from './FormValueMap'
import './FoldingPanel.css'

interface FoldingPanelProps {
  title: string
  /** What it holds of the form: it unfolds when something in there is wrong. */
  path: FieldPath
  startExpanded: boolean
  /** Comes into view as it appears. */
  isNew?: boolean
  /** At the right end of its head; they may unfold it. */
  actions?: (unfold: () => void) => ReactNode
  /** The fields can also be folded from their end. */
  hasFoot?: boolean
  children: ReactNode
}

/** Folded fields stay mounted: they go on with their uploads and keep what was typed. */
export function FoldingPanel({
  title,
  path,
  startExpanded,
  isNew = false,
  actions,
  hasFoot = false,
  children,
}: FoldingPanelProps) {
  const { state } = useForm()
  const [isOpen, setIsOpen] = useState(startExpanded)
  const panel = useRef<HTMLElement>(null)

  useEffect(
    () =>
      state.messages.watch(path, () => {
        const messages = state.messages.read(path) as InvalidMessages | undefined
        if (messages && !checkValidation(messages)) setIsOpen(true)
      }),
    [state, path],
  )
  useEffect(() => {
    if (isNew) panel.current!.scrollIntoView({ block: 'start' })
  }, [isNew])

  const toggle = () => setIsOpen(!isOpen)
  return (
    <section ref={panel} className="folding-panel" aria-label={title}>
      <div className="folding-panel-head">
        <button type="button" className="folding-panel-title" aria-expanded={isOpen} onClick={toggle}>
          {title}
        </button>
        {actions?.(() => setIsOpen(true))}
        <IconButton name={isOpen ? 'viewLess' : 'viewMore'} label={title} onClick={toggle} />
      </div>
      <div className="folding-panel-body" hidden={!isOpen}>
        {children}
      </div>
      {hasFoot && (
        <div className="folding-panel-foot">
          <IconButton
            name={isOpen ? 'unfoldMore' : 'unfoldLess'}
            label={t(isOpen ? 'dateRangePicker.hideDetails' : 'dateRangePicker.showDetails')}
            onClick={toggle}
          />
        </div>
      )}
    </section>
  )
}
