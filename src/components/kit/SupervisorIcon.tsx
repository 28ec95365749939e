import './SupervisorIcon.css'

/** A hard hat, in the colour that marks the roles of a supervisor. */
export function SupervisorIcon() {
  return (
    <svg className="supervisor" viewBox="0 0 24 24" aria-hidden="true">
      <path d="M10 4h4v6h-1.2V5.400h-1.600V10H10ZM8.800 5.300V11h6.400V5.300A8 8 0 0 1 20 12.500V15H4v-2.500a8 8 0 0 1 4.800-7.200ZM2 16.200h20V19H2Z" />
    </svg>
  )
}
