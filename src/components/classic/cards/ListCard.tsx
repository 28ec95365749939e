/*
 * Draws the frame of one card: optional corner texts, a body given by the caller, and a row of
 * actions. A click on the frame runs the card's own action, while the row of actions keeps its
 * clicks to itself. The forward button has no handler, so its click works by bubbling up to the
 * frame.
 */
import { useId, type CSSProperties, type ReactElement, type ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import { toClickAction } from '#/state/navigation/toClickAction'
import { Icon } from '../Icon'
import { Typography } from '../Typography'
import type { CardAction, CardFrame } from './CardItem'
import { classNames } from '../../kit/classNames'
import './cards.css'

export interface ListCardProps extends Omit<CardFrame, 'additionalInformation'> {
  /**
   * Spread after the border colour, so a borderLeftColor given here wins over statusColor.
   */
  style?: CSSProperties
  /** The body. */
  children: ReactElement
}

/** The white frame that every record of a list sits in. */
export function ListCard({
  onClick,
  statusColor,
  topRightText,
  bottomLeftText,
  actions,
  style,
  children,
}: ListCardProps) {
  // Ties the forward button to the body, whose text becomes the button's accessible name.
  const bodyId = useId()
  // False, or the actions themselves. An empty array is truthy, so testing actions alone would
  // draw an empty bottom row.
  const shownActions = hasActions(actions) && actions
  return (
    <div
      className={classNames('list-card', onClick && 'tappable', statusColor && 'with-status')}
      style={{ borderLeftColor: statusColor, ...style }}
      data-testid="global-list-card"
      onClick={onClick ? toClickAction(onClick) : undefined}
    >
      {topRightText && <Caption className="list-card-top-right">{topRightText}</Caption>}
      <div className="list-card-middle">
        <div id={bodyId} className="list-card-body">
          {children}
        </div>
        {onClick && (
          <button type="button" className="list-card-forward" aria-labelledby={bodyId}>
            <Icon name="goForward" color="hint" />
          </button>
        )}
      </div>
      {(bottomLeftText || shownActions) && (
        <div className="list-card-bottom">
          <Caption className="list-card-bottom-left">{bottomLeftText}</Caption>
          {shownActions && (
            <div className="list-card-actions" onClick={(event) => event.stopPropagation()}>
              {isList(shownActions)
                ? shownActions.map((action) => <ActionButton key={action.label} {...action} />)
                : shownActions}
            </div>
          )}
        </div>
      )}
    </div>
  )
}

type Actions = CardFrame['actions']

const isList = (actions: Actions): actions is readonly CardAction[] => Array.isArray(actions)

export const hasActions = (actions: Actions): boolean => (isList(actions) ? actions.length > 0 : !!actions)

/**
 * Only a string gets the small hint style; other content, or none, sits in a plain div with the
 * same class.
 */
function Caption({ className, children }: { className: string; children: ReactNode }) {
  if (typeof children !== 'string') return <div className={className}>{children}</div>
  return (
    <Typography size="small" color="hint" noPadding className={className}>
      {children}
    </Typography>
  )
}

/**
 * The label is translated here and is also the React key, so two actions of one card need
 * different labels.
 */
function ActionButton({ label, icon, onClick, isDisabled = false }: CardAction) {
  return (
    <button type="button" className="list-card-action" disabled={isDisabled} onClick={toClickAction(onClick)}>
      {icon && <Icon name={icon} />}
      {t(label)}
    </button>
  )
}
