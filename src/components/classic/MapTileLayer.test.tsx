/*
 * Checks that a map redraws its tiles when the connection returns, but only if a tile had failed.
 */
import { fireEvent, render, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { OfflineStore } from '#/offline/OfflineStore'
import { MapView } from './MapView'

test('a map that was opened without a connection is drawn when it returns', async () => {
  OfflineStore.setConnection('offline')
  const { container } = render(<MapView centerPosition={[-27.47, 153.02]} zoom={16} />)
  const tile = () => container.querySelector('img.leaflet-tile')
  await waitFor(() => expect(tile()).not.toBeNull())
  const missing = tile()!
  // Raised by hand, this error is what marks the layer as having gaps.
  fireEvent.error(missing)
  OfflineStore.setConnection('online')
  await waitFor(() => expect(tile()).not.toBeNull())
  expect(missing.isConnected).toBe(false)

  const drawn = tile()
  // No tile has failed since the redraw, so this return must leave the same image element in
  // place.
  OfflineStore.setConnection('offline')
  OfflineStore.setConnection('online')
  expect(tile()).toBe(drawn)
})
