import { DateTime } from 'luxon'
import { sessionVar } from '#/util/sessionVar'

/** The day whose orders are shown, also for whoever comes back to them. */
export const selectedOrdersDate = sessionVar<DateTime>(() => DateTime.now())
