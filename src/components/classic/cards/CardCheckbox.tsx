interface CardCheckboxProps {
  /** Read out where the card can't be seen. */
  label?: string
  isChecked: boolean
  isDisabled?: boolean
  onChange: (isChecked: boolean) => void
}

/** Chooses a card among others, beside its actions. */
export const CardCheckbox = ({ label, isChecked, isDisabled, onChange }: CardCheckboxProps) => (
  <label className="list-card-checkbox">
    <input
      type="checkbox"
      aria-label={label}
      checked={isChecked}
      disabled={isDisabled}
      onChange={({ target }) => onChange(target.checked)}
    />
  </label>
)
