/*
 * Puts a card's content into ListCard, with the additional information beneath it after a divider.
 * The rest of the frame, actions included, goes on to ListCard; the actions are looked at here
 * only to decide whether a last divider closes the content.
 */
import type { ReactNode } from 'react'
import { Icon } from '../Icon'
import { Typography } from '../Typography'
import type { CardFrame } from './CardItem'
import { hasActions, ListCard } from './ListCard'

/** A frame with the record's rows, and under them what the caller has to add. */
export function CardBody({ additionalInformation, children, ...frame }: CardFrame & { children: ReactNode }) {
  return (
    <ListCard {...frame}>
      <>
        {children}
        {additionalInformation && (
          <>
            <hr className="list-card-divider" />
            <div className="list-card-information">
              <Icon {...additionalInformation.icon} />
              <Typography size="medium">{additionalInformation.text}</Typography>
            </div>
          </>
        )}
        {hasActions(frame.actions) && <hr className="list-card-divider" />}
      </>
    </ListCard>
  )
}
