import { isSame } from '#/state/edits'
import { inThisSession } from '#/state/session'
import { t } from '#/foundation/texts/translator'
import { NOT_SENT } from '../clients/ApiResult'
import { withSecondTry } from '../clients/patience'
import { notSent, type NotRead, tryReading } from '../reading/reading'
import type { DecisionName } from './decisionNames'

/** Somebody has changed it since it was shown, or it can't be decided any more. The page shows by now what there is. */
export interface Changed extends NotRead {
  isChanged: true
}

/** What comes back of a decision. `isUnanswered`: nobody has heard what became of it. */
interface Outcome {
  success: boolean
  isUnanswered?: boolean
}

/** A signature, an approval, a submission or a deletion. */
export interface Decision<Newest, Result extends Outcome> {
  name: DecisionName
  /** What its user saw when they decided: hours, notes, who has signed. Never more, or a change that nobody sees asks again. */
  shown: unknown
  /** Reads it anew; fails when that can't be done. What it reads is what the page shows from then on. */
  read(): Promise<Newest>
  /** The same of the newest record. */
  show(newest: Newest): unknown
  /** Why it is no longer theirs to decide: somebody else has signed or approved it, or it is gone. */
  objection?(newest: Newest): string | undefined
  /** It is as its user wants it by now, whoever has done it: what was deleted is gone. */
  isDone?(newest: Newest): boolean
  send(newest: Newest): Promise<Result>
}

/**
 * Nobody decides what they have not seen: the newest record is read right before the decision goes out, and where something
 * that its user saw has changed, they see that first and decide anew.
 */
export async function decideAsShown<Newest, Result extends Outcome>(
  decision: Decision<Newest, Result>,
): Promise<Result | Changed | NotRead> {
  const { shown, read, show, objection, isDone, send } = decision
  const here = inThisSession()
  const newest = await here(tryReading(read()))
  if (!newest.success) return newest
  const changed = (why: string): Changed => ({ ...notSent(why), isChanged: true })
  const reason = objection?.(newest.data)
  if (reason) return changed(reason)
  const done = { success: true } as Result
  if (isDone?.(newest.data)) return done
  if (!isSame(show(newest.data), shown)) return changed(t('decision.changed'))
  const result = await here(send(newest.data))
  if (!isDone || !result.isUnanswered) return result
  const now = await here(tryReading(read()))
  return now.success && isDone(now.data) ? done : result
}

/** While its user waits it is decided once more when nobody has heard what became of it: others may have gone on since. */
export const decideAgain = <Newest, Result extends Outcome & { status?: number; isChanged?: boolean }>(
  decision: Decision<Newest, Result>,
): Promise<Result | Changed | NotRead> =>
  withSecondTry<Result | Changed | NotRead>(
    () => decideAsShown(decision),
    ({ isUnanswered }) => !!isUnanswered,
    // Who can't look knows as little as before.
    (again) => again.status !== NOT_SENT || ('isChanged' in again && !!again.isChanged),
  )
