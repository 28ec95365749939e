import { RouteStore } from '#/state/navigation/RouteStore'

/** From a diary; a draft may also have been opened from My Day. */
export const backToList = (): void => RouteStore.popToLast(['/siteDiary', '/shifts', '/'])
