import { OfflineStore } from '#/offline/OfflineStore'
import { DocketProgressStore, FormProgressStore } from '#/offline/progressStores'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from './DataStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { PagedStore } from './PagedStore'
import { SnackBarStore } from '#/state/stores/SnackBarStore'

/** The stores that screens take by name. */
export const stores = {
  AppStore,
  DataStore,
  PagedStore,
  RouteStore,
  DialogStore,
  SnackBarStore,
  OfflineStore,
  FormProgressStore,
  DocketProgressStore,
}

export type Stores = typeof stores
export type StoreName = keyof Stores
