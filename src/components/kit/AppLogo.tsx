import type { SVGProps } from 'react'

/** The product's mark: three layers of ground under a tally stroke. The lowest needs another colour on a dark ground. */
export function AppLogo({ color = '#242E42', ...props }: SVGProps<SVGSVGElement>) {
  return (
    <svg role="img" aria-label="Groundtally" {...props} width="32" height="32" viewBox="0 0 150 177">
      <path fill="#007AF5" d="M75 4 146 45v38L75 42 4 83V45Z" />
      <path fill={color} d="M4 95l71 41 71-41v37l-71 41L4 132Z" />
      <path fill="#007AF5" d="M59 66l16-9 16 9v46l-16 9-16-9Z" />
    </svg>
  )
}
