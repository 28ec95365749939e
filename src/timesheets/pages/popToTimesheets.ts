import { RouteStore } from '#/state/navigation/RouteStore'

/** Back to the day from which a timesheet was made or opened. */
export const popToTimesheets = (): void => RouteStore.popToLast(['/', '/shifts', '/dailyLog'])
