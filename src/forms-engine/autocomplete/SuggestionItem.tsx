import './SuggestionList.css'

interface SuggestionItemProps {
  suggestionDisplay: string
  onClick: () => void
}

/** Offers the typed text itself, over the list of what was found. */
export const SuggestionItem = ({ suggestionDisplay, onClick }: SuggestionItemProps) => (
  <button type="button" className="suggestion typed-suggestion" onClick={onClick}>
    {suggestionDisplay}
  </button>
)
