import { isNewer } from './versions'

/** What users are told after an update, by the version that brought it. */
const whatsNewEntries = [
  { version: '5.0.0', messageKey: 'whatsNew.offlineMode' },
  { version: '5.32.0', messageKey: 'whatsNew.menuChanges' },
]

export const whatsNewSince = (version: string): string[] =>
  whatsNewEntries.filter((entry) => isNewer(entry.version, version)).map((entry) => entry.messageKey)
