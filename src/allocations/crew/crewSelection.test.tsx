// @vitest-environment node
import { afterEach, expect, it, vi } from 'vitest'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { eventually, playOlderWorker } from '#/testing/playOlderWorker'
import '#/testing/wholePage'

const worker = playOlderWorker()
/** He leads a crew. */
const SAM = 12
afterEach(async () => (await import('@testing-library/react')).cleanup())

it('a worker who was quicker with their own timesheet keeps nobody else’s back', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { work } = worker
  const own = work.allocations.where(({ userId }) => userId === SAM)
  const crews = await Promise.all(own.map(({ id }) => app.getAllocationMyTeam(id)))
  const crew = crews.find((one) => one!.my_team.filter(({ timesheet }) => !timesheet).length > 1)!
  const [quick, slow] = crew.my_team.filter(({ timesheet }) => !timesheet)
  const [page, { AllocationCrewSelection }, { shiftCrewTimesheets }, { RouteStore }, { DialogStore }] =
    await Promise.all([
      import('@testing-library/react'),
      import('./AllocationCrewSelection'),
      import('./CrewTimesheetCache'),
      import('#/state/navigation/RouteStore'),
      import('#/state/stores/DialogStore'),
    ])
  const params = { id: String(crew.id) }
  RouteStore.push('/allocation/:id/timesheetcrew', params)
  RouteStore.lastAction = 'pop'
  const day = quick!.date.slice(0, 10)
  for (const { id, user } of [quick!, slow!])
    await shiftCrewTimesheets.add([
      {
        allocation: { id },
        user: { id: user.id },
        submitted_date: day,
        comments: 'Poured',
        activities: [{ activity: { id: 101 }, start_time: '08:00', end_time: '12:00' }],
      } as never,
    ])
  page.render(
    <AllocationCrewSelection
      {...({ match: { params, url: '/' } } as RouteProps<'/allocation/:id/timesheetcrew'>)}
    />,
  )
  const submit = async (count: number) => {
    page.fireEvent.click(await page.screen.findByText(`Submit (${count})`, {}, { timeout: 8000 }))
    await eventually(() => expect(DialogStore.settings?.body).toBe('allocations.crewSubmit'))
    await DialogStore.confirm(DialogStore.shown!)
  }
  await eventually(() => page.screen.getByText('Submit (2)'))
  const at = (time: string) => `${day}T${time}:00${work.now().toFormat('ZZ')}`
  const { addTimesheet } = await import('../../../local-platform/world/timesheets')
  addTimesheet(work, work.needUser(quick!.user.id), {
    userId: quick!.user.id,
    date: day,
    allocationId: quick!.id,
    entries: [{ activityId: 101, startAt: at('07:00'), endAt: at('15:00'), minutes: null }],
  })
  await submit(2)
  await eventually(() => expect(DialogStore.settings?.rawBody).toContain(quick!.user.full_name))
  const of = (allocation: { id: number }) =>
    work.timesheets
      .where(({ allocationId }) => allocationId === allocation.id)
      .map(({ comments }) => comments)
  await eventually(() => expect(of(slow!)).toEqual(['Poured']))
  expect(of(quick!)).toHaveLength(1)
})
