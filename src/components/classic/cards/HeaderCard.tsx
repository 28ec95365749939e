/*
 * Draws a compact card inside CardBody: the title with its sub-header, the status chip, then the
 * plain rows. The sub-header is nested under the title, so without a title it does not appear.
 * statusColor is left in the frame on purpose: it fills the chip here and still reaches CardBody.
 */
import { Typography } from '../Typography'
import { CardBody } from './CardBody'
import type { CardRow, CompactCard } from './CardItem'
import { RowText } from './RowText'

/** A record as a title with plain rows. */
export function HeaderCard({ title, subheader, statusText, rows = [], ...frame }: CompactCard) {
  // A secondary text is enough to keep a row. Falsy texts count as none, so a text of the number 0
  // does not keep one.
  const shown = rows.filter((row): row is CardRow => !!row && !!(row.text || row.secondaryText))
  return (
    <CardBody {...frame}>
      {title && (
        <div className="list-card-heading" data-testid="global-component-description">
          <Typography noPadding>{title}</Typography>
          {subheader && (
            <Typography size="medium" color="hint" noPadding>
              {subheader}
            </Typography>
          )}
        </div>
      )}
      {statusText && (
        <>
          <Typography size="small">
            <span className="status-chip" style={{ backgroundColor: frame.statusColor }}>
              {statusText}
            </span>
          </Typography>
          {rows.length > 0 && <hr className="list-card-divider" />}
        </>
      )}
      {shown.map((row, at) => (
        <div key={at} className="list-card-row">
          <div className="list-card-texts">
            <RowText {...row} dataTestId="global-component-description" />
          </div>
        </div>
      ))}
    </CardBody>
  )
}
