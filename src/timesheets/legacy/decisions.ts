/*
 * Signs or approves the timesheets on a page, measured against what that page shows of them. Both
 * exports hand `decide` a name, a reason to object and a way to send; `decide` passes these to
 * `decideAsShown`, along with the shown content and a way to read the same timesheets anew. If the
 * answer carries `isChanged`, they are read once more before the caller gets it.
 */
import { decideAsShown } from '#/data/writing/asShown'
import type { DecisionName } from '#/data/writing/decisionNames'
import { getTimesheet } from '#/data/queryapi/reads'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { whyClosed } from '#/data/queryapi/whyClosed'
import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import { approveTimesheets, updateTimesheets } from '#/data/queryapi/writes/timesheets'
import type { Email } from '#/forms/email/emailFields'
import { t } from '#/foundation/texts/translator'
import { currentId } from '#/offline/adoptedIds'
import { inThisSession } from '#/state/session'

/** Timesheets on a page. */
export interface SeenTimesheets {
  timesheets: readonly LegacyTimesheet[]
  isSupervisor: boolean
  /** What of each can be read there. */
  shows(timesheet: LegacyTimesheet): unknown
}

interface Decision<Answer> {
  name: DecisionName
  /**
   * A text that speaks against the decision, or undefined when nothing does.
   */
  objection(newest: LegacyTimesheet): string | undefined
  send(): Promise<Answer>
}

/** Who decides sees what they decide on: what somebody else has changed is on the page first. */
async function decide<Answer extends { success: boolean }>(seen: SeenTimesheets, decision: Decision<Answer>) {
  const { timesheets, isSupervisor, shows } = seen
  const here = inThisSession()
  const ids = timesheets.map(({ id }) => currentId(id))
  const answer = await here(
    decideAsShown({
      name: decision.name,
      shown: timesheets.map(shows),
      // `Promise.all` keeps the order of the ids, so the newest reading at one position belongs to
      // the shown timesheet at the same position.
      read: () => Promise.all(ids.map((id) => getTimesheet.anew(id, isSupervisor))),
      show: (newest) => newest.map((timesheet) => timesheet && shows(timesheet)),
      // A timesheet that is gone is an objection in itself. The first reason found speaks for all:
      // of [undefined, 'closed', 'gone'], 'closed' is given.
      objection: (newest) =>
        newest
          .map((timesheet) => (timesheet ? decision.objection(timesheet) : t('timesheet.notFound.message')))
          .find(Boolean),
      send: decision.send,
    }),
  )
  if ('isChanged' in answer) await here(Promise.all(ids.map((id) => getTimesheet(id, isSupervisor, true))))
  return answer
}

interface Ink {
  /** A data address. */
  signature: string
  name: string
}

/**
 * Without a recipient `email_summary` is left out altogether, not sent empty. The same image and
 * name go into the change for each id.
 */
const getTimesheetSignPayload = (
  ids: readonly number[],
  email: Email | null,
  { signature, name }: Ink,
): TimesheetChange[] =>
  ids.map((id) => ({
    id,
    ...(email?.recipient && { email_summary: email }),
    signature: { image: { data: signature, filename: 'signature.png' }, name },
  }))

/** One signature for all of them; nobody's takes the place of another one. */
export const signSeen = (seen: SeenTimesheets, email: Email | null, ink: Ink) =>
  decide(seen, {
    name: 'olderSignature',
    objection: whyClosed,
    send: () => {
      const ids = seen.timesheets.map(({ id }) => id)
      return updateTimesheets(getTimesheetSignPayload(ids, email, ink))
    },
  })

export const approveSeen = (seen: SeenTimesheets) =>
  decide(seen, {
    name: 'olderApproval',
    // `whyClosed` is asked just for timesheets that are approved already. One that is closed for
    // another reason raises no objection to its approval, unlike in `signSeen`.
    objection: (timesheet) => (timesheet.is_approved ? whyClosed(timesheet) : undefined),
    send: () => approveTimesheets(seen.timesheets.map(({ id }) => ({ id }))),
  })
