/*
 * A horizontal rule that takes an extra class from its caller.
 */
import { classNames } from './classNames'
import './Divider.css'

export function Divider({ className }: { className?: string }) {
  return <hr className={classNames('app-divider', className)} />
}
