import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'

/** Why a record of the server isn't here, by its text: without a connection nobody knows whether there is one. */
export const whyMissing = (key: string): string =>
  t(OfflineStore.isOffline ? 'offline.informationNotDisplayed' : key)
