import type { ReactElement, ReactNode } from 'react'
import type { ClickTarget } from '#/state/navigation/toClickAction'
import type { AvatarProps } from '../Avatar'
import type { IconProps } from '../Icon'
import type { IconName } from '../iconPictures'

/** One line of a record. A full card leaves out a row without a text. */
export interface CardRow {
  /** A translation key. */
  label?: string
  text?: ReactNode
  secondaryText?: string | null
  icon?: IconName
  /** Takes the place of the icon. */
  thumbnail?: Pick<AvatarProps, 'imageUrl' | 'text'>
  onTextClick?: ClickTarget
  onMoreOptionsClick?: () => void
  onEdit?: () => void
  tag?: string
}

/** A row that does not apply may stand as nothing. */
export type CardRows = readonly (CardRow | false | null | undefined)[]

export interface CardAction {
  /** A translation key. */
  label: string
  onClick: ClickTarget
  icon?: IconName
  isDisabled?: boolean
}

/** What every card can have around its rows. */
export interface CardFrame {
  actions?: readonly CardAction[] | ReactElement | null
  /** Makes the whole card tappable. */
  onClick?: ClickTarget
  /** A border at the left. */
  statusColor?: string
  topRightText?: ReactNode
  bottomLeftText?: ReactNode
  additionalInformation?: { icon: Pick<IconProps, 'name' | 'color'>; text: string } | null
}

/** A card of labelled rows. */
export interface FullCard extends CardFrame {
  rows: CardRows
  /** Lines between the rows; there are without it. */
  rowDividers?: boolean
}

/** A card of a title and plain rows: a sub-header, though it may be empty, is what makes it one. */
export interface CompactCard extends CardFrame {
  subheader: string | null | undefined
  title?: string | null
  statusText?: string | null
  rows?: CardRows
}

interface Keyed {
  /** Unique in the list. */
  key: string
}

export type CardItem = Keyed & (FullCard | CompactCard)

/** Cards under a heading, which is also the element's id. */
export interface CardGroup {
  groupTitle: string
  cards: readonly (Keyed & FullCard)[]
  key?: string
  /** The heading keeps no distance from what stands above. */
  noMarginTop?: boolean
}

export const isCardGroup = (entry: CardItem | CardGroup): entry is CardGroup => 'groupTitle' in entry
export const isCompactCard = (card: FullCard | CompactCard): card is CompactCard => 'subheader' in card
