import { classNames } from './classNames'
import './StatusPicture.css'

/** A circle that turns while an operation runs, and gets its tick when it has succeeded. */
export function StatusPicture({ className }: { className?: 'loading' | 'success' }) {
  return (
    <svg className={classNames('status-picture', className)} viewBox="0 0 48 48" aria-hidden="true">
      <circle className="circle" cx="24" cy="24" r="20" />
      <path className="tick" d="M15 24.5l6.5 6.5L33.5 18" />
    </svg>
  )
}

export function ErrorPicture() {
  return (
    <svg className="status-picture error" viewBox="0 0 48 48" aria-hidden="true">
      <circle className="circle" cx="24" cy="24" r="20" />
      <path className="stroke" d="M24 13v14" />
      <circle className="dot" cx="24" cy="34" r="2" />
    </svg>
  )
}
