import { RouteStore } from '../navigation/RouteStore'
import { storageSizes } from '#/util/storageSizes'

export type ErrorContext = Readonly<Record<string, unknown>>

const quietTime = 60_000

/** Writes unexpected errors with what a developer needs to find them, the same one at most once a minute. */
export class ErrorLogger {
  private loggedErrors: Error[] = []

  constructor(private readonly app: object) {}

  logError(error: Error, context: ErrorContext): void {
    if (this.loggedErrors.some((logged) => isSameError(logged, error))) return
    this.loggedErrors.push(error)
    setTimeout(() => this.removeError(error), quietTime)
    console.error(error, {
      ...context,
      routeStack: RouteStore.getNavigationStack(),
      app: this.app,
      storageMetaData: storageSizes(),
    })
  }

  removeError(error: Error): void {
    this.loggedErrors = this.loggedErrors.filter((logged) => !isSameError(logged, error))
  }
}

const isSameError = (one: Error, other: Error) => one.name === other.name && one.message === other.message
