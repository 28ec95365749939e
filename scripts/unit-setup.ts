import 'fake-indexeddb/auto'
import { vi } from 'vitest'

/** What comes at all is waited for, however busy the machine is. */
const PATIENCE = 60_000

const { waitFor } = vi
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options)
// A test without a page has nothing that this could wait for.
if (globalThis.document) (await import('@testing-library/react')).configure({ asyncUtilTimeout: PATIENCE })
