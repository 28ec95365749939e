// @vitest-environment node
import { afterEach, expect, it, vi } from 'vitest'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { eventually, playOlderWorker } from '#/testing/playOlderWorker'
import '#/testing/wholePage'
import type { CrewShift, CrewTimesheet } from './CrewAllocationStore'

const worker = playOlderWorker()
afterEach(async () => (await import('@testing-library/react')).cleanup())

it('nobody is offered again whose timesheet was written without a connection and has arrived', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: 12 } })
  const [page, { CrewAllocations }, { RouteStore }, { getCrewAllocationList }] = await Promise.all([
    import('@testing-library/react'),
    import('./CrewAllocations'),
    import('#/state/navigation/RouteStore'),
    import('#/data/queryapi/reads/allocations'),
  ])
  const crew = (await getCrewAllocationList({ date: worker.work.today() }))!
  const { id, user, date } = crew.find(({ timesheet, user: who }) => !timesheet && who)!
  app.goOffline()
  const written = {
    allocation: { id },
    user: { id: user!.id },
    submitted_date: date.slice(0, 10),
    activities: [{ activity: { id: 101 }, start_time: '08:00', end_time: '12:00' }],
  }
  await app.createTimesheets([written as never], 'crew')
  app.goOnline()
  await app.settled()
  expect(worker.work.timesheets.find(({ allocationId }) => allocationId === id)).toBeTruthy()

  RouteStore.push('/myitems/crewAllocations')
  page.render(
    <CrewAllocations {...({ match: { params: {}, url: '/' } } as RouteProps<'/myitems/crewAllocations'>)} />,
  )
  const boxes = () => page.screen.getAllByRole('checkbox').length
  const open = crew.filter(({ timesheet }) => !timesheet).length
  // The first one is for all of them.
  await eventually(() => expect(boxes()).toBe(open))
})

it('timesheets that wait to be sent are not left behind without a question', async () => {
  await worker.open({ person: { tenantId: 'ridgeline', userId: 12 } })
  const [page, { CrewAllocations }, { CrewAllocationStore }, { RouteStore }, { DialogStore }] =
    await Promise.all([
      import('@testing-library/react'),
      import('./CrewAllocations'),
      import('./CrewAllocationStore'),
      import('#/state/navigation/RouteStore'),
      import('#/state/stores/DialogStore'),
    ])
  RouteStore.push('/myitems/crewAllocations')
  page.render(
    <CrewAllocations {...({ match: { params: {}, url: '/' } } as RouteProps<'/myitems/crewAllocations'>)} />,
  )
  const shift = { id: 1, user: { id: 2 }, order: { id: 3 }, order_task: { task: { id: 4 } } } as CrewShift
  page.act(() => {
    CrewAllocationStore.setSelectedAllocations([shift])
    CrewAllocationStore.addTimesheet({} as CrewTimesheet)
  })
  const { actionId } = RouteStore
  const goElsewhere = vi.fn<() => void>()
  for (const leave of [() => RouteStore.leaveFor(goElsewhere), () => RouteStore.back()]) {
    if (DialogStore.shown) DialogStore.cancel(DialogStore.shown)
    leave()
    await eventually(() => expect(DialogStore.settings?.title).toBe('dialog.backHeader'))
  }
  expect([RouteStore.actionId, goElsewhere.mock.calls]).toEqual([actionId, []])
  await DialogStore.confirm(DialogStore.shown!)
  await eventually(() => expect(RouteStore.lastAction).toBe('pop'))
})
