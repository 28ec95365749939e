import {
  workerLeaveRequests,
  type LeaveRequestFragment,
  type TimeFilterEnum,
} from '#/data/dashboard/documents'
import { dashboardCache } from '#/data/dashboard/dashboardCache'

type Added = { __typename: 'LeaveRequest' } & LeaveRequestFragment

const startOf = ({ node }: { node: LeaveRequestFragment }) => Date.parse(node.startAt ?? '') || 0

/** In which of the two lists leave is. */
export const timeFilterOf = ({ endAt }: { endAt: string | null }): TimeFilterEnum =>
  Date.parse(endAt ?? '') < Date.now() ? 'PREVIOUS' : 'UPCOMING'

/** Puts a request that was just made into the list that it belongs to, when that has been read. */
export function insertNewLeaveRequest(request: Added): void {
  const list = { query: workerLeaveRequests, variables: { timeFilter: timeFilterOf(request) } }
  const cache = dashboardCache()
  const known = cache.readQuery(list)
  if (!known?.workerLeaveRequests) return
  const { edges } = known.workerLeaveRequests
  const added = { __typename: 'LeaveRequestEdge' as const, node: request }
  // Written as a whole: the last edge then has the end cursor again, by which the next page is asked for.
  cache.writeQuery({
    ...list,
    data: {
      ...known,
      workerLeaveRequests: {
        ...known.workerLeaveRequests,
        edges: [added, ...edges.filter(({ node }) => node.id !== request.id)].sort(
          (one, other) => startOf(other) - startOf(one),
        ),
      },
    },
  })
}
