/*
 * Turns a timesheet into the fields that the older screens read, with its break and total time
 * worked out from the entries. Related records are looked up at the start, and an optional one
 * that isn't found leaves its field empty. Task, client and project are built at once, while
 * order, allocation and dockets wait behind functions.
 */
import { breakMinutes, isBreak, payableHours, span } from '../../world/hours'
import type { Timesheet } from '../../world'
import type { Asked } from '../asked'
import type { Fields } from '../execute'
import { userOf } from './people'
import { showWorkItem } from './things'

export function showTimesheet(asked: Asked, timesheet: Timesheet): Fields {
  const { work } = asked
  const { startAt, endAt } = span(timesheet)
  const client = work.clients.get(timesheet.clientId)
  const project = work.projects.get(timesheet.projectId)
  const role = work.roles.get(timesheet.roleId)
  const order = work.orders.get(timesheet.orderId)
  const allocation = work.allocations.get(timesheet.allocationId)
  const docket = work.capturedDockets.get(timesheet.capturedDocketId)
  const digital = work.digitalDockets.get(timesheet.digitalDocketId)
  // The older screens take `break_time` off the activities: a timed break lies in the work before it.
  const endOf = ({ endAt }: Timesheet['entries'][number]) =>
    timesheet.entries.find((entry) => isBreak(work, entry) && entry.startAt && entry.startAt === endAt)
      ?.endAt ?? endAt
  // Entries without a start and the breaks themselves are left out. Work from 7:00 to 12:00 with a
  // break from 12:00 to 12:30 is told as 7:00 to 12:30, and `break_time` carries the 30 minutes.
  // The break must start exactly when the work ends, or the end stays as it is.
  const activities = () =>
    timesheet.entries
      .filter((entry) => entry.startAt && !isBreak(work, entry))
      .map((entry) => ({
        id: entry.id,
        activity: asked.show.activity(work.activities.need(entry.activityId)),
        start_time: entry.startAt,
        end_time: endOf(entry),
        start_datetime: entry.startAt,
        end_datetime: endOf(entry),
      }))
  // Rounded to whole minutes before the split into hours and minutes, so the minutes can't come
  // out as 60: 7.999 hours make 480 minutes and '8:00'. A negative sum is shown as '0:00'.
  const minutes = Math.max(0, Math.round(payableHours(work, timesheet) * 60))
  return {
    id: timesheet.id,
    user: () => userOf(asked, timesheet.userId),
    order: () => order && asked.show.order(order),
    allocation: () => allocation && asked.show.allocation(allocation),
    task: role && asked.show.task(role),
    client: client && asked.show.client(client),
    project: project && asked.show.project(project),
    assets: () => timesheet.assetTimes.map(({ assetId }) => asked.show.asset(work.assets.need(assetId))),
    allowances: timesheet.allowanceIds
      .map((id) => work.allowances.need(id))
      .map(({ id, name }) => ({ id, name })),
    location: timesheet.location,
    submitted_date: timesheet.date,
    comments: timesheet.comments,
    start_time: startAt,
    end_time: endAt,
    start_datetime: startAt,
    end_datetime: endAt,
    break_time: String(Math.round(breakMinutes(work, timesheet))),
    total_time: `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`,
    signature: () => asked.file(timesheet.signature),
    signature_image: () => asked.file(timesheet.signature),
    signature_name: timesheet.signatureName,
    is_approved: timesheet.isApproved,
    timesheet_activities: activities,
    activities,
    work_items: (asked.older.workItems.get(timesheet.id) ?? []).map(({ work_item, ...times }) => ({
      ...times,
      work_item: showWorkItem(work.activities.need(work_item)),
    })),
    docket: () => docket && asked.show.capturedDocket(docket),
    // A timesheet has one digital docket at most, but the field is a list, empty when there is
    // none.
    digital_dockets: () => (digital ? [asked.show.digitalDocket(digital)] : []),
    created_by: () => userOf(asked, timesheet.createdBy),
    modified_by: () => userOf(asked, timesheet.modifiedBy),
  }
}
