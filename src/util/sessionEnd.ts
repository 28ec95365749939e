/** Whoever began this is no longer signed in: nothing more of it may be sent, stored or shown in another's name. */
export class SessionOver extends Error {
  constructor() {
    super('The session has ended')
  }
}

const clearings: (() => void)[] = []

/** How to forget what a user has in memory, where no `sessionVar` holds it. */
export function onSessionEnd(clear: () => void): void {
  clearings.push(clear)
}

/** To write down what somebody has on screen, before anything is forgotten. */
export function beforeSessionEnd(keep: () => void): void {
  clearings.unshift(keep)
}

/** Runs at logout and at a change of tenant, online or not. One that fails leaves the others their turn. */
export function clearSessionData(): void {
  for (const clear of clearings) {
    try {
      clear()
    } catch (error) {
      console.error('[gt]: Unable to clear the data of a session:', error)
    }
  }
}
