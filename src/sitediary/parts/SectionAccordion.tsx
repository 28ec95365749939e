/*
 * Draws a section of the diary as a row that folds and unfolds. `SectionAccordionItem` only
 * renders: its caller holds the open state and changes it in `onClick`. `SectionAccordion` wraps
 * it with a state of its own, an optional alert icon and an optional action button.
 */
import { IonButton, IonIcon } from '@ionic/react'
import { alertCircle, chevronUp } from 'ionicons/icons'
import { useState, type ReactNode } from 'react'
import { classNames } from '#/components/kit/classNames'
import './SectionAccordion.css'

interface SectionAccordionItemProps {
  isExpanded: boolean
  onClick: () => void
  title: string
  secondaryTitle?: string
  /**
   * Rendered inside the toggle button, so a tap on it folds or unfolds the row.
   */
  startAdornment?: ReactNode
  /**
   * Rendered beside the toggle button and not in it, so a control placed here can be tapped
   * without toggling the row, and no button is nested in another.
   */
  endAdornment?: ReactNode
  /** For the row's colours. */
  className?: string
  /**
   * Mounted only while the row is expanded: folding it discards any state that the children hold
   * themselves.
   */
  children?: ReactNode
}

/** A row that unfolds what stands under it; who shows it knows whether it is open. */
export function SectionAccordionItem(props: SectionAccordionItemProps) {
  const { isExpanded, onClick, title, secondaryTitle, startAdornment, endAdornment, className } = props
  return (
    <div className={classNames('section-accordion', className)}>
      <div className="section-accordion-row">
        <button type="button" aria-expanded={isExpanded} onClick={onClick}>
          {startAdornment}
          <IonIcon icon={chevronUp} className="section-accordion-chevron" aria-hidden="true" />
          <span className="section-accordion-title">
            <span className="body-1">{title}</span>
            {secondaryTitle && <span className="caption ellipsis">{secondaryTitle}</span>}
          </span>
        </button>
        {endAdornment}
      </div>
      {isExpanded && <div className="section-accordion-panel">{props.children}</div>}
    </div>
  )
}

interface SectionAccordionProps {
  title: string
  /** Something in it is missing. */
  isInvalid?: boolean
  /** A button at the row's end. It opens the section as well. */
  action?: { text: string; onClick: () => void }
  children: ReactNode
}

/** A section of the diary, folded at first. */
export function SectionAccordion({ title, isInvalid = false, action, children }: SectionAccordionProps) {
  const [isExpanded, setExpanded] = useState(false)
  return (
    <SectionAccordionItem
      isExpanded={isExpanded}
      onClick={() => setExpanded(!isExpanded)}
      title={title}
      startAdornment={
        isInvalid && <IonIcon icon={alertCircle} color="danger" data-testid="accordion-alert-icon" />
      }
      endAdornment={
        action && (
          <IonButton
            fill="clear"
            aria-label={`${action.text}: ${title}`}
            onClick={() => {
              // Set to true and not toggled, so that the action leaves a section open that was
              // open already.
              setExpanded(true)
              action.onClick()
            }}
          >
            {action.text}
          </IonButton>
        )
      }
    >
      {children}
    </SectionAccordionItem>
  )
}
