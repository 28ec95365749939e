import { Children, isValidElement, type ElementType, type ReactElement, type ReactNode } from 'react'

/** The slots of a page frame: its child elements of one kind, in order. */
export function findChildrenOfType(children: ReactNode, type: ElementType): ReactElement[] {
  return Children.toArray(children).filter(
    (child): child is ReactElement => isValidElement(child) && child.type === type,
  )
}

export function findChildOfType(children: ReactNode, type: ElementType): ReactElement | null {
  return findChildrenOfType(children, type)[0] ?? null
}
