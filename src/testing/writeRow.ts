import type { playOlderWorker } from './playOlderWorker'

export type Worker = ReturnType<typeof playOlderWorker>
export type App = Awaited<ReturnType<Worker['open']>>

/** For tests: one kind of write, and how the table of troubles plays it. */
export interface WriteRow {
  /** The part of the path, or the operation, that brings it to the server. */
  at: { operation: string } | { path: string; method?: string }
  /** Sends a record that says `text`, out of the same form each time. */
  send(app: App, text: string): Promise<{ success?: boolean }>
  /** What such records at the server say, those of others as well. */
  there(): string[]
  /** What is there when "First" has arrived without an answer, and was corrected to "Second". */
  corrected: string[]
  /** No API changes one that has arrived: the user says whether another one shall be sent. */
  isFinal?: true
  /** No question finds it again: where servers take no write keys, it is there twice. */
  isUntold?: true
  /** There can't be two of it. */
  isOnly?: true
  /** Its user is told of a lost answer at once: the record is looked at before it goes out again. */
  looksFirst?: true
  /** Goes on without a connection. */
  waits?: true
  /** Makes the latest one somebody else's. Only where records tell their maker. */
  giveAway?: () => unknown
  /** Records don't tell their maker: the user says whose it is. */
  isAnonymous?: true
  /** Who does such things, when not Mia. */
  userId?: number
}
