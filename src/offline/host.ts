/**
 * What this folder needs from the layers above it. The app's root hands it in once, with `connectOffline`;
 * until then errors go to the console and the rest does nothing.
 */
export interface OfflineHost {
  logError(error: Error, context: Record<string, unknown>): void
  /** Loads the reference lists anew; completes when all have ended. */
  refreshOfflineCaches(): Promise<void>
  /** The connection was lost. */
  wentOffline(): void
  /** The app was updated; the keys of the texts that tell the user what is new. */
  showWhatsNew(messageKeys: string[]): void
}

export const host: OfflineHost = {
  logError: (error, context) => console.error(error, context),
  refreshOfflineCaches: async () => undefined,
  wentOffline: () => undefined,
  showWhatsNew: () => undefined,
}

export function connectOffline(given: Partial<OfflineHost>): void {
  Object.assign(host, given)
}
