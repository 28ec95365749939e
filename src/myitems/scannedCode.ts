import { RouteStore } from '#/state/navigation/RouteStore'
import { tryOrDefault } from '#/util/tryOrDefault'

type Fields = Readonly<Record<string, unknown>>

/** What a code may ask for. Each tells whether its payload makes sense. */
const scannerActions = new Map<unknown, (payload: Fields) => boolean>([
  [
    'scan_asset',
    ({ id }) => {
      if (!Number.isSafeInteger(id) || Number(id) < 1) return false
      RouteStore.push('/myitems/asset/:id/:tab/:search?', { id: Number(id), tab: 'details' })
      return true
    },
  ],
])

const toFields = (value: unknown): Fields => (typeof value === 'object' && value !== null ? { ...value } : {})

/** Does what a scanned code asks for; false when it is none of the app's own. Anybody can print a code. */
export function followScannedCode(text: string): boolean {
  const { action, payload } = toFields(tryOrDefault(() => JSON.parse(text) as unknown))
  return scannerActions.get(action)?.(toFields(payload)) ?? false
}
