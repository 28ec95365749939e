import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '../navigation/RouteStore'
import { AppStore } from './AppStore'
import { DialogStore } from './DialogStore'
import { SnackBarStore } from './SnackBarStore'

/** The stores that screens take by name. */
export const stores = { AppStore, RouteStore, DialogStore, SnackBarStore, OfflineStore }

export type Stores = typeof stores
export type StoreName = keyof Stores
