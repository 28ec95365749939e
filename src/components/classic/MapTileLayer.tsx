import type { TileLayer } from 'leaflet'
import { reaction } from 'mobx'
import { OfflineStore } from '#/offline/OfflineStore'
import { settings } from '#/util/settings'
import { useMapLayer } from './LeafletMap'

/** With {z}, {x}, {y} and, where there are several servers, {s}. */
const tileAddress = () => settings.VITE_TILES_URL || `${location.origin}/tiles/{z}/{x}/{y}.png`

export function MapTileLayer() {
  const address = tileAddress()
  useMapLayer(({ tileLayer }) => fillGaps(tileLayer(address, { maxZoom: 19 })), address)
  return null
}

/** Asks again for what could not be had without a connection. */
function fillGaps(layer: TileLayer): TileLayer {
  let hasGaps = false
  const stop = reaction(
    () => OfflineStore.isOnline,
    (isOnline) => {
      if (!isOnline || !hasGaps) return
      hasGaps = false
      layer.redraw()
    },
  )
  return layer.on('tileerror', () => (hasGaps = true)).on('remove', stop)
}
