/*
 * Shows a paged list of leave requests grouped under month headings, with texts for a failed and
 * an empty list.
 */
import { PagedRows } from '#/components/kit/PagedRows'
import type { usePagedList } from '#/components/kit/usePagedList'
import type { LeaveRequestFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { leaveMonth } from './leaveDates'
import { LeaveRequestCard } from './LeaveRequestCard'

/** The requests under their months, both in the order of the list. */
function byMonth(requests: readonly LeaveRequestFragment[]): [month: string, LeaveRequestFragment[]][] {
  const months = new Map<string, LeaveRequestFragment[]>()
  for (const request of requests) {
    // A request without a start goes under an empty heading and is not dropped.
    const month = request.startAt ? leaveMonth({ startAt: request.startAt }) : ''
    // A month keeps the place where it first appeared. March, February, March gives March with two
    // requests and then February with one, so a month has one section even when its requests are
    // not adjacent.
    months.set(month, [...(months.get(month) ?? []), request])
  }
  return [...months]
}

export function LeaveRequestList({
  list,
}: {
  /**
   * The parent owns the list and its paging. Grouping runs over all nodes at each render, so a
   * later page can add to a month already shown.
   */
  list: ReturnType<typeof usePagedList<never, never, LeaveRequestFragment>>
}) {
  return (
    <PagedRows
      list={list}
      errorMessage={t('myprofiles.leaveRequests.list.error')}
      emptyMessage={t('myprofiles.leaveRequests.list.notFound')}
    >
      {byMonth(list.nodes).map(([month, requests]) => (
        <section key={month} className="leave-request-month">
          <h2 className="subtitle-3">{month}</h2>
          {requests.map((request) => (
            <LeaveRequestCard key={request.id} leaveRequest={request} />
          ))}
        </section>
      ))}
    </PagedRows>
  )
}
