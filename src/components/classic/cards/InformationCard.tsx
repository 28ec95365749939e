/*
 * Draws a full card inside CardBody, one line for each row that has a text. The rows are filtered
 * before anything else, so the dividers and the space for icons depend only on what shows. Each
 * line then sets out its lead, label, texts, tag and buttons.
 */
import { Fragment } from 'react'
import { t } from '#/foundation/texts/translator'
import { Avatar } from '../Avatar'
import { Icon } from '../Icon'
import { IconButton } from '../IconButton'
import { Typography } from '../Typography'
import { CardBody } from './CardBody'
import type { CardRow, FullCard } from './CardItem'
import { RowText } from './RowText'

/** A record as labelled rows. */
export function InformationCard({ rows, rowDividers = true, ...frame }: FullCard) {
  // Unlike in HeaderCard, a row with only a secondary text is dropped.
  const shown = rows.filter((row): row is CardRow => !!row && !!row.text)
  // One icon or thumbnail is enough: of three rows where only the first has an icon, all three get
  // the lead column, empty in the other two.
  const hasLead = shown.some(({ thumbnail, icon }) => thumbnail || icon)
  return (
    <CardBody {...frame}>
      {shown.map((row, at) => (
        <Fragment key={at}>
          {rowDividers && at > 0 && <hr className="list-card-divider" />}
          <InformationRow {...row} hasLead={hasLead} />
        </Fragment>
      ))}
    </CardBody>
  )
}

/** Without an icon the text still begins where those of the other rows do. */
function InformationRow(row: CardRow & { hasLead: boolean }) {
  // What remains in texts, such as the secondary text and onTextClick, is passed on to RowText.
  const { hasLead, label, icon, thumbnail, tag, onMoreOptionsClick, onEdit, ...texts } = row
  return (
    <div className="list-card-row" data-testid="global-card-information">
      {hasLead && (
        <span className="list-card-lead">
          {thumbnail ? <Avatar {...thumbnail} hideText /> : icon && <Icon name={icon} color="hint" />}
        </span>
      )}
      <div className="list-card-texts">
        {label && (
          <Typography size="small" color="hint" noPadding dataTestId="global-component-description">
            {t(label)}
          </Typography>
        )}
        <RowText {...texts} dataTestId="global-component-content" />
        {tag && <span className="list-card-tag">{tag}</span>}
      </div>
      {onMoreOptionsClick && (
        <IconButton
          name="options"
          color="hint"
          size="medium"
          dataTestId="list-card-more-options"
          onClick={alone(onMoreOptionsClick)}
        />
      )}
      {onEdit && <IconButton name="edit" color="selected" size="small" onClick={alone(onEdit)} />}
    </div>
  )
}

/** A tap on a button of a row is none on the card. */
const alone = (run: () => void) => (event: { stopPropagation: () => void }) => {
  // Stopped before run is called, so the tap stays off the card even if run throws.
  event.stopPropagation()
  run()
}
