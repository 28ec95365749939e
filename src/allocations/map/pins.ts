/*
 * Makes three coloured pins once, when the module loads, and picks one for each place.
 */
import { markerIconAnchor, type MarkerIcon } from '#/components/classic/MapMarker'
import { appTheme } from '#/foundation/theme'
import { projectAddressPlaceId } from './places'

const { azureRadiance, mantis, portlandOrange } = appTheme.palette.brand

/**
 * The SVG is encoded because a bare # in a colour would end the data URL there.
 */
const pin = (colour: string): MarkerIcon => ({
  iconAnchor: markerIconAnchor,
  iconUrl:
    'data:image/svg+xml,' +
    encodeURIComponent(
      `<svg xmlns="http://www.w3.org/2000/svg" width="26" height="40"><path d="M13 39C13 39 1 20 1 13a12 12 0 0 1 24 0C25 20 13 39 13 39Z" fill="${colour}" stroke="#fff"/><circle cx="13" cy="13" r="5" fill="#fff"/></svg>`,
    ),
})

const [addressPin, placePin, selectedPin] = [azureRadiance.main, mantis.dark, portlandOrange.main].map(pin)

/**
 * Selection comes first, so a selected project address shows the selected pin, not its own.
 */
export const pinOf = (placeId: number, isSelected = false): MarkerIcon =>
  (isSelected ? selectedPin : placeId === projectAddressPlaceId ? addressPin : placePin)!
