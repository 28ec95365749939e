import type { IconName } from '../iconPictures'
import { ShimmerLine } from '../ShimmerLine'
import { InformationCard } from './InformationCard'

/** Stand in for the cards of a list that loads. */
export function LoadingCards({ icon }: { icon?: IconName }) {
  return (
    <div aria-busy="true">
      {[1, 2].map((card) => (
        <InformationCard key={card} rows={[{ icon, text: <ShimmerLine /> }, { text: <ShimmerLine /> }]} />
      ))}
    </div>
  )
}
