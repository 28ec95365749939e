/*
 * Loads an allocation by the id in the route and gives its project's map a page, with a panel of
 * places when there are some. The selection is held by the route alone. A tap on a marker or a row
 * replaces the route, and the new `markerId` comes back through `match` to both the map and the
 * panel.
 */
import { IconButton } from '#/components/classic/IconButton'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { getAllocation, getTeamAllocation } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { trackAllocationEvent } from '../operations/trackAllocationEvent'
import { useAllocation } from '../operations/useAllocation'
import { ExpandedMapPlacesPanel } from './ExpandedMapPlacesPanel'
import { placesOfInterest } from './places'
import { ProjectMap } from './ProjectMap'
import './map.css'

const track = (action: string) => trackAllocationEvent('Expanded Project Map', action)

/** One's own, or that of one of the crew: the address is the same. */
const getAnyones = async (id: string): Promise<LegacyAllocation | null> =>
  (await getAllocation(id, { isQuiet: true })) ?? getTeamAllocation(id)

/** The whole page for a project's map. The address holds the selected place. */
export function ExpandMap({ match }: RouteProps<'/allocation/:id/map/:markerId?'>) {
  const { id, markerId } = match.params
  // `undefined` means still loading and `null` means not found or failed, which shows the retry
  // list; the two must stay distinct.
  const [allocation, reload] = useAllocation(id, getAnyones)
  const project = allocation?.order?.project
  const places = placesOfInterest(project)
  // Places are compared with `===` by numeric id, so the text '3' has to become 3. `undefined` is
  // kept apart because `Number(undefined)` is NaN, which the panel would take for a selection.
  const selectedPlaceId = markerId === undefined ? undefined : Number(markerId)
  // Takes the name to track first and returns the handler, so markers and rows share one way to
  // select.
  const select = (action: string) => (placeId: number) => {
    track(action)
    // Replaces instead of pushing, so that `collapse` leaves the map with one pop however many
    // places were selected before.
    RouteStore.replace('/allocation/:id/map/:markerId?', { id, markerId: placeId })
  }
  const collapse = () => {
    track('Collapse Icon Clicked')
    RouteStore.pop()
  }
  return (
    <Screen rawTitle={t('allocations.detail.title')}>
      <Screen.Content isLoading={allocation === undefined}>
        {allocation === null && <FailedList onRetry={reload} />}
        {allocation && (
          <div className="expanded-map">
            <div className="project-map">
              <ProjectMap
                project={project}
                selectedPlaceId={selectedPlaceId}
                onPlaceClick={select('Marker Clicked')}
              />
              <IconButton
                name="zoomOutMap"
                label={t('error.back')}
                color="hint"
                className="project-map-corner"
                onClick={collapse}
              />
            </div>
            {places.length > 0 && (
              <ExpandedMapPlacesPanel
                places={places}
                selectedPlaceId={selectedPlaceId}
                onSelect={select('Place of Interest Label Clicked')}
                onDeselect={() => RouteStore.replace('/allocation/:id/map/:markerId?', { id })}
              />
            )}
          </div>
        )}
      </Screen.Content>
    </Screen>
  )
}
