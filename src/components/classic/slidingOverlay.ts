import { keyframes } from 'tss-react'

/** In milliseconds. */
export const slideTime = 200

const takesTaps = keyframes({ from: { pointerEvents: 'auto' }, to: { pointerEvents: 'auto' } })

/** Lies over what slides in: a finger would come down on one choice and leave another, or choose what it never saw. */
export const slidingShield = {
  content: '""',
  position: 'absolute',
  inset: 0,
  zIndex: 2,
  pointerEvents: 'none',
  animation: `${takesTaps} ${slideTime}ms`,
} as const
