/*
 * Folds the project's places under a header that tells their number. The parent owns the
 * selection, while the panel owns whether it is open. A selection narrows the rows to that place;
 * the next tap on the header only deselects and brings all rows back, and one more tap folds them.
 */
import { useState } from 'react'
import { LocationRow } from '#/components/classic/LocationRow'
import { t } from '#/foundation/texts/translator'
import type { MapPlace } from './places'

interface ExpandedMapPlacesPanelProps {
  places: readonly MapPlace[]
  selectedPlaceId: number | undefined
  onSelect: (id: number) => void
  onDeselect: () => void
}

/** The places of the map, or the selected one alone, with the way there. */
export function ExpandedMapPlacesPanel(props: ExpandedMapPlacesPanelProps) {
  const { places, selectedPlaceId, onSelect, onDeselect } = props
  const isSelected = selectedPlaceId !== undefined
  // Starts open when the page is entered with a place already selected.
  const [isExpanded, setExpanded] = useState(isSelected)
  // It opens with each selection.
  const [selectedBefore, setSelectedBefore] = useState(selectedPlaceId)
  // Sets state while rendering, which React allows behind such a comparison. Without storing the
  // new id first, the condition would stay true and render without end.
  if (selectedBefore !== selectedPlaceId) {
    setSelectedBefore(selectedPlaceId)
    if (isSelected) setExpanded(true)
  }
  // Counts all places, so with one of three selected the header still says 3.
  const count = places.length
  const text = t(count === 1 ? 'allocation.detail.placeForInterests' : 'allocation.detail.placesForInterests')
  return (
    <section className="places-panel">
      <button
        type="button"
        className="places-panel-header"
        aria-expanded={isExpanded}
        onClick={() => (isSelected && isExpanded ? onDeselect() : setExpanded(!isExpanded))}
      >
        {`${count} ${text}`}
      </button>
      {isExpanded && (
        <div className="places-panel-rows">
          {places
            .filter(({ id }) => !isSelected || id === selectedPlaceId)
            .map((place) => (
              <LocationRow
                key={place.id}
                geoMarker={place}
                onLabelClick={onSelect}
                onGetDirectionClickEvent={{ view: 'Expanded Project Map', action: 'Get Direction Clicked' }}
              />
            ))}
        </div>
      )}
    </section>
  )
}
