import { Card, type CardProps } from './Card'
import { SkeletonText, type SkeletonTextProps } from './SkeletonText'

export interface SkeletonLinesProps extends CardProps {
  lines?: number
  loadingTextProps?: SkeletonTextProps
}

/** A card of placeholder lines. */
export function SkeletonLines({ lines = 3, loadingTextProps, ...card }: SkeletonLinesProps) {
  return (
    <Card aria-busy="true" {...card}>
      {Array.from({ length: lines }, (_, line) => (
        <SkeletonText key={line} {...loadingTextProps} />
      ))}
    </Card>
  )
}
