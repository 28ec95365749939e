/*
 * Draws a card as HeaderCard if it has a subheader key, even an empty one, and otherwise as
 * InformationCard.
 */
import { isCompactCard, type CardItem } from './CardItem'
import { HeaderCard } from './HeaderCard'
import { InformationCard } from './InformationCard'

/** Each card in its own form. */
export function Cards({ cards }: { cards: readonly CardItem[] }) {
  return cards.map(({ key, ...card }) =>
    isCompactCard(card) ? <HeaderCard key={key} {...card} /> : <InformationCard key={key} {...card} />,
  )
}
