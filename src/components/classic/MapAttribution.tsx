/*
 * Writes the credits line of a map from a list of names, each with the words before it. A name is
 * a link if the settings hold an address for it, and plain text otherwise.
 */
import { openExternal } from '#/device/browser'
import { settings } from '#/util/settings'
import './MapAttribution.css'

/** The tiles' licence asks for these names on every map. */
const names = [
  ['Map data © ', 'OpenStreetMap', settings.VITE_MAP_DATA_URL],
  [' contributors, ', 'CC-BY-SA', settings.VITE_MAP_LICENCE_URL],
  [', Imagery © ', 'Mapbox', settings.VITE_MAP_IMAGERY_URL],
] as const

export function MapAttribution() {
  return (
    <div className="map-attribution">
      {names.map(([before, name, address]) => (
        <span key={name}>
          {before}
          {address ? (
            <a
              href={address}
              onClick={(event) => {
                // The link must not load its address in place of the app, nor pass the click on to
                // handlers around it.
                event.preventDefault()
                event.stopPropagation()
                openExternal(address)
              }}
            >
              {name}
            </a>
          ) : (
            name
          )}
        </span>
      ))}
    </div>
  )
}
