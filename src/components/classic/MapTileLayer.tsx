import { useMapLayer } from './LeafletMap'

/** With {z}, {x}, {y} and, where there are several servers, {s}. */
const settings = import.meta.env as Record<string, string | undefined>
const tileAddress = () => settings.VITE_TILES_URL || `${location.origin}/tiles/{z}/{x}/{y}.png`

export function MapTileLayer() {
  const address = tileAddress()
  useMapLayer(({ tileLayer }) => tileLayer(address, { maxZoom: 19 }), address)
  return null
}
