import { makeVar } from '@apollo/client'
import { autorun } from 'mobx'
import { OfflineStore } from '#/offline/OfflineStore'

/** `isOffline` of `OfflineStore` for the cache's rules: they see a change only in a variable of this kind. */
export const offlineVar = makeVar(false)

autorun(() => offlineVar(OfflineStore.isOffline))
