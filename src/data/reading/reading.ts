import { SessionOver } from '#/state/session'
import { t } from '#/foundation/texts/translator'
import { Refused } from '#/offline/queue/outcome'
import { NOT_SENT } from '../clients/ApiResult'

/**
 * What the server has now can't be known, so nothing is written. It is told as a save that failed: whoever looks before they
 * write gives it back as their own result.
 */
export interface NotRead {
  success: false
  error: string
  /** Nothing has left the device that could have arrived. */
  isUnanswered: false
  status: typeof NOT_SENT
}

/** What the server has now: nobody gets at it without asking whether it could be read. */
export type Reading<Data> = { success: true; data: Data } | NotRead

/** Why nothing has left the device. */
export const notSent = (error: string): NotRead => ({
  success: false,
  error,
  isUnanswered: false,
  status: NOT_SENT,
})

/** The look before a write: `const newest = await here(tryReading(readAnew(…)))`, `if (!newest.success) return newest`. */
export async function tryReading<Data>(reading: Promise<Data>): Promise<Reading<Data>> {
  try {
    return { success: true, data: await reading }
  } catch (error) {
    if (error instanceof SessionOver) throw error
    console.error('[gt]: Unable to read what the server has now:', error)
    return notSent(error instanceof Refused ? error.message : t('reading.failed'))
  }
}
