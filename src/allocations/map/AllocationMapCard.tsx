/*
 * Shows a small project map from which each tap leads to the large one. `expand` is the single way
 * there: it tracks what was tapped, then pushes the map's route.
 */
import { IconButton } from '#/components/classic/IconButton'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { trackAllocationEvent } from '../operations/trackAllocationEvent'
import { mapPoints, placesOfInterest } from './places'
import { ProjectMap } from './ProjectMap'
import './map.css'

/** Fills its container with a map of the allocation's project, which opens the large one. */
export function AllocationMapCard({ allocation: { id, order } }: { allocation: LegacyAllocation }) {
  const project = order?.project
  // `ProjectMap` draws nothing without points, but the frame and the expand button would still
  // stand there, so the whole card is left out.
  if (mapPoints(project?.geofences ?? [], placesOfInterest(project)).length === 0) return null
  // Only a tapped place passes `markerId`; the map and the icon open the large map with nothing
  // selected.
  const expand = (action: string, markerId?: number) => {
    trackAllocationEvent('Allocation View', action)
    RouteStore.push('/allocation/:id/map/:markerId?', { id, markerId })
  }
  return (
    <div className="project-map">
      <ProjectMap
        project={project}
        scrollWheelZoom={false}
        onclick={() => expand('Map Clicked')}
        onPlaceClick={(placeId) => expand('Marker Clicked', placeId)}
      />
      <IconButton
        name="zoomInMap"
        label={t('PlacesOfInterest')}
        color="hint"
        className="project-map-corner"
        onClick={() => expand('Expand Icon Clicked')}
      />
    </div>
  )
}
