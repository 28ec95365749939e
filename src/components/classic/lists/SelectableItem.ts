import type { ReactElement } from 'react'
import type { IconProps } from '../Icon'

/** One choice of a picker. */
export interface SelectableItem {
  value: string | number
  /** A drawn line comes with the plain text that stands for it elsewhere. */
  primary: string | { element: ReactElement; label?: string }
  secondary?: string
  /** At the row's end. */
  icon?: Partial<Pick<IconProps, 'name' | 'size' | 'color'>>
  isSelected?: boolean
  hideSelectedIcon?: boolean
}

interface SelectableGroup {
  /** Unique in the list. */
  groupTitle: string
  items: readonly SelectableItem[]
}

export type SelectableEntry = SelectableItem | SelectableGroup

export const isGroupedItem = (entry: SelectableEntry): entry is SelectableGroup => 'groupTitle' in entry
