import type { ReactNode } from 'react'
import { classNames } from './classNames'
import './Chip.css'

interface ChipProps {
  /** Names its colour. */
  className?: string
  children?: ReactNode
}

/** A short text on its colour. The kit's own chip is made to be tapped, and costs a list much more. */
export const Chip = ({ className, children }: ChipProps) => (
  <span className={classNames('chip', className)}>{children}</span>
)
