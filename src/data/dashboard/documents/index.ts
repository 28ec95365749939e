/**
 * The catalogue: everything that the app reads from and writes to the dashboard API. Nobody else writes documents.
 *
 *     import { getDailyLog, fragments, AllocationStatusName, type TimesheetFragment } from '#/data/dashboard/documents'
 *
 * - An operation has its wire name: `getDailyLog`, `saveDailyLogTimesheet`; its types are `GetDailyLogQuery`,
 *   `GetDailyLogQueryVariables`, `SaveDailyLogTimesheetMutation`.
 * - A fragment, with all that it spreads, is `fragments.timesheet`; what it reads is a `TimesheetFragment`. These are
 *   the types of the entities: declare no others.
 * - Enumerations are constants and types in one: `AllocationStatusName.Confirmed` is 'confirmed'.
 * - Where a function of yours has an operation's name, take the whole:
 *   `import * as dashboardApiOperations from '#/data/dashboard/documents'`.
 *
 * The `.graphql` files beside this one are the source. After a change there or in `api/` run `npm run codegen`.
 */
export * from '../generated/operations'
export * as fragments from '../generated/fragments'
export * from '../generated/types'
