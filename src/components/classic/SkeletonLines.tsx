import { Card, type CardProps } from './Card'
import { SkeletonText, type SkeletonTextProps } from './SkeletonText'

export interface SkeletonLinesProps extends CardProps {
  loadingTextProps?: SkeletonTextProps
}

/** A card of placeholder lines. */
export function SkeletonLines({ loadingTextProps, ...card }: SkeletonLinesProps) {
  return (
    <Card aria-busy="true" {...card}>
      {[1, 2, 3].map((line) => (
        <SkeletonText key={line} {...loadingTextProps} />
      ))}
    </Card>
  )
}
