import type { SubmittedDocket } from '#/dockets/list/docketCard'
import { sessionVar } from '#/util/sessionVar'

/** The docket that the worker has picked for the timesheet to which they are on their way back. */
export const selectedDocket = sessionVar<SubmittedDocket | null>(null)
