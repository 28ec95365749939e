import type { ReactNode } from 'react'
import './lists.css'

/** A line that speaks of the list as a whole. */
export function ListMessage({ children }: { children: ReactNode }) {
  return <p className="list-message">{children}</p>
}
