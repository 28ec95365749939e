/*
 * Gathers the functions that turn records into response fields in one table, and `viewsFor` binds
 * that table to one `asked`. A view then reaches another through `asked.show`, without importing
 * its module. Many relations inside the views are functions, so building one record does not yet
 * build those it points to, which keeps the rings from running forever.
 */
import type { Asked } from '../asked'
import type { Fields } from '../execute'
import { showAllocation } from './allocations'
import { showDiary } from './diaries'
import { showDigitalDocket, showForm, showFormResult, showTemplate } from './forms'
import { showOrder, showOrderRole } from './orders'
import { showUser } from './people'
import {
  showActivity,
  showAsset,
  showCapturedDocket,
  showClient,
  showHeld,
  showMaterialTransaction,
  showProject,
  showTask,
} from './things'
import { showTimesheet } from './timesheets'

/** Records hold each other in rings, so each finds the others here: `asked.show.order(order)`. */
const views = {
  user: showUser,
  activity: showActivity,
  asset: showAsset,
  client: showClient,
  project: showProject,
  task: showTask,
  capturedDocket: showCapturedDocket,
  materialTransaction: showMaterialTransaction,
  held: showHeld,
  order: showOrder,
  orderRole: showOrderRole,
  form: showForm,
  formResult: showFormResult,
  template: showTemplate,
  digitalDocket: showDigitalDocket,
  allocation: showAllocation,
  timesheet: showTimesheet,
  diary: showDiary,
}

/**
 * Takes the leading `asked` off a view's parameters, so `showOrder(asked, order)` is called as
 * `show.order(order)`.
 */
type Rest<View> = View extends (asked: Asked, ...rest: infer Given) => Fields ? Given : never
export type Views = { [Name in keyof typeof views]: (...rest: Rest<(typeof views)[Name]>) => Fields }

export const viewsFor = (asked: Asked): Views =>
  Object.fromEntries(
    Object.entries(views).map(([name, view]) => [
      name,
      (view as (...given: unknown[]) => Fields).bind(null, asked),
    ]),
  ) as Views
