/**
 * Draws people as a row of buttons, each with initials and both names, and reports a tap by id.
 * Initials are taken by code point, so a character outside the basic plane isn't cut in half; a
 * missing name adds nothing, and 'ada' without a last name gives 'A'.
 */
interface Person {
  id: number
  first_name: string | null
  last_name: string | null
}

interface SearchPersonTilesProps {
  people: readonly Person[]
  onClick: (id: number) => void
}

/** People side by side; the row scrolls. */
export const SearchPersonTiles = ({ people, onClick }: SearchPersonTilesProps) => (
  <div className="search-people">
    {people.map(({ id, first_name: first, last_name: last }) => (
      <button key={id} type="button" className="search-person" onClick={() => onClick(id)}>
        <span className="search-person-disc" aria-hidden="true">
          {[first, last]
            .map((name) => [...(name ?? '')][0])
            .join('')
            .toUpperCase()}
        </span>
        <span className="search-person-name">{first}</span>
        <span className="search-person-name last">{last}</span>
      </button>
    ))}
  </div>
)
