/*
 * Draws a place as a button with its label and, where its position is known, a second button that
 * opens directions. What the label does is up to the parent, which gets the `id` back; the
 * directions are opened and tracked here.
 */
import { observer } from 'mobx-react-lite'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { openDirections } from '#/state/media'
import { t } from '#/foundation/texts/translator'
import { textColors, tss } from '#/foundation/theme'
import { OfflineStore } from '#/offline/OfflineStore'
import { Divider } from '../kit/Divider'
import { GlobalButton } from './GlobalButton'
import { Icon } from './Icon'
import { Typography } from './Typography'

export interface LocationRowProps<Id extends string | number> {
  /**
   * A missing or null `geolocation` leaves out the directions button. The latitude is compared
   * with undefined and not tested for truth, so a place on the equator, with latitude 0, keeps its
   * button.
   */
  geoMarker: { id: Id; label: string; geolocation?: { latitude: number; longitude: number } | null }
  /** Not while offline. */
  onLabelClick: (id: Id) => void
  /** The analytics words of the directions button. */
  onGetDirectionClickEvent: { view: string; action: string }
}

/** A named place with the way to it. */
export const LocationRow = observer(function LocationRow<Id extends string | number>({
  geoMarker: { id, label, geolocation },
  onLabelClick,
  onGetDirectionClickEvent: { view, action },
}: LocationRowProps<Id>) {
  const { classes } = useStyles()
  return (
    <>
      <div className={classes.row}>
        <button
          type="button"
          className={classes.place}
          onClick={() => {
            // The connection is looked up at the tap, so the answer is current even if the row was
            // drawn earlier. While offline the tap is dropped silently.
            if (!OfflineStore.isOffline) onLabelClick(id)
          }}
        >
          <Icon name="pin" />
          <Typography className={classes.label}>{label}</Typography>
        </button>
        {geolocation?.latitude !== undefined && (
          <div className={classes.directions}>
            <GlobalButton
              variant="ghost"
              buttonText={t('GetDirections')}
              onClick={() => {
                // Directions come first: if opening them throws, nothing is tracked. The first
                // analytics word is fixed, whatever page shows the row; only `view` and `action`
                // come from the parent.
                openDirections(geolocation.latitude, geolocation.longitude)
                LegacyAnalytics.track('Allocations', view, action)
              }}
            />
          </div>
        )}
      </div>
      <Divider />
    </>
  )
})

const useStyles = tss.withName('LocationRow').create(() => ({
  row: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    padding: '2rem 3rem',
    color: textColors.selected,
  },
  place: {
    display: 'flex',
    flex: '1 1 20rem',
    alignItems: 'center',
    gap: '1rem',
    minWidth: 0,
    minHeight: '6rem',
    padding: 0,
    font: 'inherit',
    color: 'inherit',
    textAlign: 'left',
    background: 'none',
    border: 0,
  },
  directions: { flexShrink: 0 },
  label: { overflowWrap: 'anywhere' },
}))
