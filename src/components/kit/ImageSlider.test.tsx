/*
 * Checks that a step back while the slider is mounted calls `onBack` once and leaves the route
 * where it was.
 */
import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { ImageSlider } from './ImageSlider'

test('the way back closes the picture, not the page that it covers', () => {
  RouteStore.push('/profile')
  const onBack = vi.fn()
  render(<ImageSlider images={[{ url: 'data:,' }]} onBack={onBack} />)
  RouteStore.back()
  expect([onBack.mock.calls.length, RouteStore.currentPath]).toEqual([1, '/profile'])
})
