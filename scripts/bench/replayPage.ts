import { DateTime } from 'luxon'
import { AppStore } from '../../src/state/stores/AppStore'
import { cacheKey } from '#/data/dashboard/cacheId'
import { getActivities, getSites, getWorkerRoles } from '#/data/dashboard/documents'
import { createLooseTimesheet } from '#/timesheets/creation/creation'
import { setTimesheetComments, setTimesheetSite, setTimesheetWorkerRole } from '#/timesheets/record/edits'
import { readTimesheetOrThrow } from '#/timesheets/record/timesheet'
import { saveDailyLogTimesheet, updateDailyLogTimesheet } from '#/timesheets/sending/saving'
import { OfflineStore } from '#/offline/OfflineStore'
import { app, changes } from './appOnPage'

/** A worker has one timesheet for the same hours, so each has a day of its own. */
const FIRST_DAY = DateTime.utc(2020, 1, 1)

/** What `replay.ts` asks of the page. */
const bench = {
  ...app,
  /** Makes timesheets and edits every second one, all in the hands of the queue when it returns. */
  async work(from: number, to: number) {
    const client = AppStore.graphClient!
    const fetchPolicy = 'network-only'
    const [sites, roles] = await Promise.all([
      client.query({ query: getSites, fetchPolicy }),
      client.query({ query: getWorkerRoles, fetchPolicy }),
      client.query({ query: getActivities, fetchPolicy }),
    ])
    const site = sites.data!.sites!.edges[0]!.node
    const { assets: _assets, ...role } = roles.data!.workerRoles!.edges[0]!.node
    OfflineStore.setConnection('offline')
    const saves = []
    for (let number = from; number < to; number++) {
      const id = createLooseTimesheet(FIRST_DAY.plus({ days: number }).toISODate()!)
      setTimesheetSite(id, site)
      setTimesheetWorkerRole(id, role)
      setTimesheetComments(id, `${number}`)
      saves.push(saveDailyLogTimesheet(id))
    }
    await Promise.all(saves)
  },
  /** Edits a share of what is on its way, so that some edits meet a change that may have arrived; gives their numbers. */
  async edit(share: number) {
    const edited = changes().flatMap((change, i) => {
      const id = cacheKey(change.getSnapshot().context.cacheId)
      const { comments } = readTimesheetOrThrow(id)
      if (i % share !== 0 || comments!.endsWith('!')) return []
      setTimesheetComments(id, `${comments}!`)
      return { number: Number(comments), saved: updateDailyLogTimesheet(id) }
    })
    await Promise.all(edited.map(({ saved }) => saved))
    return edited.map(({ number }) => number)
  },
}
export type ReplayBench = typeof bench
Object.assign(globalThis, { bench })
