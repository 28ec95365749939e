const clearings: (() => void)[] = []

/** Whoever keeps a user's data in memory registers here how to forget it. */
export function onSessionEnd(clear: () => void): void {
  clearings.push(clear)
}

/** Runs at logout and at a change of tenant, online or not. */
export function clearSessionData(): void {
  for (const clear of clearings) clear()
}
