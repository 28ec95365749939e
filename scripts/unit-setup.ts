import 'fake-indexeddb/auto'
import { vi } from 'vitest'

/** What comes at all is waited for, however busy the machine is. */
const PATIENCE = 60_000

// Without a page there is nothing to draw: the next frame comes at once.
globalThis.requestAnimationFrame ??= (draw) => Number(setTimeout(draw, 0, performance.now()))

const { waitFor } = vi
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options)
// A test without a page has nothing that this could wait for.
if (globalThis.document) (await import('@testing-library/react')).configure({ asyncUtilTimeout: PATIENCE })
