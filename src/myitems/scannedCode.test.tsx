import { beforeEach, expect, test } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { followScannedCode } from './scannedCode'

beforeEach(() => RouteStore.popToRoot())

test('a code that names an asset opens its details', () => {
  expect(followScannedCode('{"action":"scan_asset","payload":{"id":42}}')).toBe(true)
  expect(RouteStore.getCurrentPath()).toBe('/myitems/asset/42/details/')
})

test.each([
  'https://example.com',
  'null',
  '42',
  '{}',
  '{"action":"constructor","payload":{"id":42}}',
  '{"action":"scan_asset"}',
  '{"action":"scan_asset","payload":null}',
  '{"action":"scan_asset","payload":{"id":"5/documents"}}',
  '{"action":"scan_asset","payload":{"id":-1}}',
  '{"action":"scan_asset","payload":{"id":1.5}}',
])('%s leads nowhere', (text) => {
  expect(followScannedCode(text)).toBe(false)
  expect(RouteStore.getCurrentPath()).toBe('/')
})
