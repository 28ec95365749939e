/*
 * Renders a row's texts, skipping an empty one, and wraps them in a button when the row has a
 * target of its own.
 */
import { toClickAction } from '#/state/navigation/toClickAction'
import { Typography } from '../Typography'
import type { CardRow } from './CardItem'

type RowTextProps = Pick<CardRow, 'text' | 'secondaryText' | 'onTextClick'> & { dataTestId: string }

/** A row's main line with its second line; it may lead somewhere else than the card. */
export function RowText({ text, secondaryText, onTextClick, dataTestId }: RowTextProps) {
  const lines = (
    <>
      {text && (
        <Typography noPadding color={onTextClick ? 'selected' : undefined} dataTestId={dataTestId}>
          {text}
        </Typography>
      )}
      {secondaryText && (
        <Typography size="medium" color="hint" noPadding>
          {secondaryText}
        </Typography>
      )}
    </>
  )
  if (!onTextClick) return lines
  return (
    <button
      type="button"
      className="list-card-text-button"
      onClick={(event) => {
        // Without this the click would bubble on to the card around it and run the card's action
        // too.
        event.stopPropagation()
        // toClickAction returns a handler, so it is called at once.
        toClickAction(onTextClick)()
      }}
    >
      {lines}
    </button>
  )
}
