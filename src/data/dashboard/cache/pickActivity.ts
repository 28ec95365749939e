/** As much of an activity as the choice of a default needs. */
export interface ActivityKind {
  isPayable: boolean | null
  isSystem: boolean | null
  name: string
}

/** The tenant's one break activity. */
export const isSystemBreakActivity = ({ isSystem, name }: ActivityKind): boolean =>
  !!isSystem && name === 'Break'

/** Paid work of the tenant's own; else any work of its own; else a built-in activity that is no break. */
export const pickDefaultActivity = <Activity extends ActivityKind>(
  activities: readonly Activity[],
): Activity | undefined =>
  activities.find(({ isPayable, isSystem }) => isPayable && !isSystem) ??
  activities.find(({ isSystem }) => !isSystem) ??
  activities.find((activity) => !isSystemBreakActivity(activity))
