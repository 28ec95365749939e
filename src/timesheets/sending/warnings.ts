import { graphOperationsOf } from '#/offline/queue/lookups'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { contextOf } from '#/offline/queue/running'
import { sessionVar } from '#/util/sessionVar'

/* Where others have written something else, the worker hears of it first: who saves again has decided. */

/** By record. */
const latest = sessionVar(() => new Map<string, string>())

export const noteWarning = (record: string, warning: string) => void latest().set(record, warning)

/** What the worker has been told of a timesheet by now. */
export const warningsOf = (record: string): string[] => [
  ...[latest().get(record) ?? []].flat(),
  ...graphOperationsOf(record).flatMap((change) => contextOf(change).errorMessages ?? []),
]

/** The change was made by somebody who knew. One that is only sent again, as each time the connection is back, is no decision. */
export const isMadeKnowing = ({ operation }: QueuedGraphOperation, warning: string): boolean =>
  !!operation.told?.includes(warning)
