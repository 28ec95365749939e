/*
 * Fills one `Work` with demo data, in an order that matters: lists and orders need the projects,
 * and orders look up activities, roles and forms by name.
 */
import type { Work } from '../Work'
import { makeCrew } from './crew'
import { makeDays } from './days'
import { makeDiaries } from './diaries'
import { makeForms } from './forms'
import { makeLists } from './lists'
import { makeOrders } from './orders'
import { makeSites } from './sites'

/** A week of work around now, with something in it for every screen. */
export function makeDemoWork(work: Work) {
  const supervisors = work.users().filter(({ isProjectSupervisor }) => isProjectSupervisor)
  const projects = makeSites(
    work,
    supervisors.map(({ userId }) => userId),
  )
  makeLists(work)
  makeForms(work)
  const orders = makeOrders(work, projects)
  makeDays(work, orders)
  makeCrew(work, orders)
  // The first order is the one that carries diary questions.
  makeDiaries(work, orders[0])
}
