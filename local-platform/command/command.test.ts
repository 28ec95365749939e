// @vitest-environment node
import { DateTime } from 'luxon'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startPlatform, type RunningPlatform } from '../index'
import { payableHours } from '../world/hours'
import type { Work } from '../world'

let platform: RunningPlatform
let work: Work

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
beforeEach(() => {
  platform.reset()
  work = platform.world.of('ridgeline')
})

const [MIA, SAM, NOAH] = [11, 12, 13]

async function send(method: string, path: string, body: unknown, userId = MIA) {
  const answer = await fetch(platform.serviceAddress('aus', 'command') + path, {
    method,
    headers: {
      Authorization: `Bearer ${await platform.tokenOf('ridgeline', userId)}`,
      'Timezone-Offset': String(-work.now().offset),
    },
    body: JSON.stringify(body),
  })
  return { status: answer.status, body: await answer.json() }
}

/** In the last half hour before midnight it has just ended. */
const runningShift = () =>
  work.allocations.find(({ userId, shiftId, status, checkIn }) => {
    const { startAt, endAt } = work.shifts.need(shiftId)
    const now = DateTime.now()
    return (
      userId === MIA &&
      status === 'confirmed' &&
      !checkIn &&
      DateTime.fromISO(startAt) < now &&
      now < DateTime.fromISO(endAt).plus({ minutes: 30 })
    )
  })!

test('confirms, checks in and out, and writes the timesheet of the shift', async () => {
  const { id } = runningShift()
  expect(await send('POST', '/v1/allocations/confirm', { items: [{ id }] })).toEqual({
    status: 200,
    body: [{ id }],
  })

  const start = work.now().minus({ hours: 2 }).startOf('minute')
  const time = (at: DateTime) => at.toFormat("yyyy-MM-dd'T'HH:mm:ssZZ")
  const here = { latitude: -27.4, longitude: 153 }
  const checkin = { check_in_time: time(start), check_in_geolocation: here }
  expect((await send('POST', `/allocations/${id}/checkin`, checkin, NOAH)).status).toBe(403)
  expect((await send('POST', `/allocations/${id}/checkin`, checkin)).status).toBe(200)
  expect((await send('POST', `/allocations/${id}/checkin`, checkin)).status).toBe(409)
  expect((await send('POST', '/allocations/decline', { items: [{ id }] })).status).toBe(409)

  const checkout = {
    check_out_time: time(start.plus({ hours: 2 })),
    break_time: 30,
    allowances: [{ id: work.allowances.all()[0].id }],
    signature: { name: 'Mia', image: { data: 'AAAA', filename: 'signature.png' } },
    email_summary: { recipient: 'boss@example.com' },
  }
  const { body } = await send('POST', `/allocations/${id}/checkout`, checkout)
  expect(await send('POST', `/allocations/${id}/checkout`, checkout)).toEqual({
    status: 409,
    body: { message: 'You have already checked out of this allocation' },
  })
  const timesheet = work.timesheets.need(body.timesheet.id)
  expect(work.allocations.need(id)).toMatchObject({ checkIn: { coordinates: here }, checkOut: {} })
  expect(timesheet).toMatchObject({ allocationId: id, signatureName: 'Mia', allowanceIds: [151] })
  expect(payableHours(work, timesheet)).toBe(1.5)
  expect(platform.outbox.at(-1)!.to).toEqual(['boss@example.com'])
})

test('a loose timesheet is created, changed in part, signed and approved', async () => {
  const [site] = work.projects.all()
  const [first, second] = work.activities.all()
  const date = work.now().minus({ days: 40 }).toISODate()!
  const row = { activity: { id: first.id }, start_time: '21:00', end_time: '05:00' }
  const created = await send('POST', '/timesheets', {
    items: [
      {
        user: { id: MIA },
        client: { id: site.clientId },
        project: { id: site.id },
        task: { id: work.roles.all()[0].id },
        submitted_date: date,
        activities: [row],
        break_time: 60,
        comments: 'Night',
        email_summary: null,
      },
    ],
  })
  expect(created.status).toBe(200)
  const [{ id }] = created.body
  expect(payableHours(work, work.timesheets.need(id))).toBe(7)

  await send('PUT', '/timesheets', {
    items: [{ id, activities: [{ ...row, activity: { id: second.id }, end_time: '04:00' }] }],
  })
  expect(work.timesheets.need(id)).toMatchObject({ comments: 'Night' })
  expect(payableHours(work, work.timesheets.need(id))).toBe(6)
  const other = work.projects.find(({ clientId }) => clientId !== site.clientId)!
  await send('PUT', '/timesheets', {
    items: [{ id, client: { id: other.clientId }, project: { id: other.id } }],
  })
  expect(work.timesheets.need(id)).toMatchObject({ clientId: other.clientId, projectId: other.id })

  work.timesheets.change(id, { completedAt: null })
  const changed = { id, comments: 'Rain', email_summary: { recipient: 'site@example.com' } }
  await send('PUT', '/timesheets', { items: [changed] })
  expect(platform.outbox.at(-1)!.to).toEqual(['site@example.com'])

  expect((await send('POST', '/timesheets/approve', { items: [{ id }] })).status).toBe(403)
  expect((await send('POST', '/timesheets/approve', { items: [{ id }] }, SAM)).status).toBe(200)
  expect((await send('PUT', '/timesheets', { items: [{ id, comments: 'Late' }] })).status).toBe(409)
})

test('one refused item takes back the others', async () => {
  const own = work.allocations.find(({ userId, status }) => userId === MIA && status === 'pending')!
  const other = work.allocations.find(({ userId }) => userId === NOAH)!
  const refused = await send('POST', '/allocations/confirm', { items: [{ id: own.id }, { id: other.id }] })
  expect(refused).toEqual({ status: 403, body: { message: 'This allocation is not yours' } })
  expect(work.allocations.need(own.id).status).toBe('pending')
})

test('a form is kept in progress, submitted and sent by e-mail', async () => {
  const [form] = work.forms.all()
  const { id: allocation } = runningShift()
  const result = {
    form: { id: form.id },
    result_data: [{ field_id: 1, value: 'Yes' }],
    order_resource_date_id: allocation,
  }
  const { id } = (await send('POST', '/form-results', { ...result, in_progress: true })).body.data
  expect(work.formResults.need(id)).toMatchObject({
    allocationId: allocation,
    inProgress: true,
    submittedAt: null,
  })
  const email = { to: 'a@example.com, b@example.com', subject: 'Prestart' }
  await send('PUT', `/form-results/${id}`, { ...result, in_progress: false, email })
  expect(work.formResults.need(id)).toMatchObject({ inProgress: false, answers: result.result_data })
  expect(platform.outbox.at(-1)).toMatchObject({
    to: ['a@example.com', 'b@example.com'],
    subject: 'Prestart',
  })
})
