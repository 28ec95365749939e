import { afterEach, expect, it } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import type {
  FormFragment,
  FormResultFragment,
  SupervisorShiftsQuery,
  MyDayFragment,
} from '#/data/dashboard/documents'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { getAllocationForms, getTouchedForms } from './allocationForms'
import { toDayItems } from './dayItems'
import { shiftSiteDiaryStatus, splitSiteDiariesByCreator } from './siteDiaries'
import { splitWorkerDay } from './splitWorkerDay'
import { draftsOfDay, toSupervisorShift } from './supervisorShifts'
import { startOfWeek } from './useMyDayData'

const date = '2024-06-26'
const user = 12
const nobody = { drafts: new Map(), userId: user, date }

type Order = NonNullable<SupervisorShiftsQuery['supervisorOrders']>['edges'][number]['node']
type Range = [startAt: string, endAt: string]

/** An order as the server tells it, in a project of these supervisors. */
const order = (orderId: number, { supervisors = [] as number[], shifts = [] as Range[], ...more } = {}) =>
  ({
    id: `order ${orderId}`,
    orderId,
    name: `Order ${orderId}`,
    project: { supervisors, address: 'Depot', coordinates: { latitude: 1, longitude: 2 } },
    orderRoles: {
      edges: [
        {
          node: {
            shifts: { edges: shifts.map(([startAt, endAt]) => ({ node: { startAt, endAt } })) },
          },
        },
      ],
    },
    ...more,
  }) as unknown as Order

const allocation = (id: string, orderId: number | null, isSupervisor = false, hour = '07') => ({
  id,
  order: orderId && { id: `order ${orderId}`, orderId },
  shift: { startAt: `${date}T${hour}:00:00`, endAt: `${date}T15:00:00`, workerRole: { isSupervisor } },
})
const timesheet = (id: string, trackingAllocation: object | null = null, startAt: string | null = null) => ({
  id,
  trackingAllocation,
  startAt,
})
const workerDay = (trackingAllocations: object[], timesheets: object[] = []) =>
  ({ date, trackingAllocations, timesheets }) as unknown as MyDayFragment

const ids = (items: readonly { id: string }[] | null) => items?.map(({ id }) => id)

it('tells own work from supervised work', () => {
  const supervised = [order(1, { supervisors: [user] }), order(2), order(3), order(4)].map((one) =>
    toSupervisorShift(one, { ...nobody, drafts: new Map([[3, '17']]) }),
  )
  const day = workerDay(
    [
      allocation('own', 5),
      allocation('on a project that they supervise', 1),
      allocation('as a supervisor', 2, true),
      allocation('without an order', null),
    ],
    [
      timesheet('loose'),
      timesheet('own timesheet', allocation('x', 5)),
      timesheet('supervised timesheet', allocation('y', 2, true)),
    ],
  )
  const split = splitWorkerDay(day, supervised, user)
  expect(ids(split.workerDay.trackingAllocations)).toEqual(['own'])
  expect(ids(split.workerDay.timesheets)).toEqual(['loose', 'own timesheet'])
  expect(
    split.shifts.map((entry) => [entry.orderDbId, entry.trackingAllocation?.id, entry.timesheet?.id]),
  ).toEqual([
    [1, 'on a project that they supervise', undefined],
    [2, 'as a supervisor', undefined],
    [2, 'y', 'supervised timesheet'],
    // Begun as a draft on this device.
    [3, undefined, undefined],
  ])
  expect(split.unscheduledShiftsWithoutSiteDiary.map(({ orderDbId }) => orderDbId)).toEqual([4])

  const project = { site: { project: { supervisors: [user] } } }
  const early = workerDay([allocation('own', 5), { ...allocation('supervised', 1), ...project }])
  const beforeOrders = splitWorkerDay(early, undefined, user)
  expect(ids(beforeOrders.workerDay.trackingAllocations)).toEqual(['own'])
  expect(beforeOrders.shifts).toMatchObject([{ orderDbId: 1, siteDiaries: undefined }])
})

it('finds the forms that somebody has begun, the required ones first', () => {
  const form = (id: string) => ({ id }) as FormFragment
  const { requiredForms, nonRequiredForms, allFormResults } = getAllocationForms({
    requiredForms: [form('prestart'), form('untouched')],
    nonRequiredForms: [form('photos')],
    myFormResults: [{ form: form('photos') }] as FormResultFragment[],
    collaborativeOrderFormResults: [{ form: form('prestart') }] as FormResultFragment[],
  })
  expect(ids(getTouchedForms(requiredForms, nonRequiredForms, allFormResults))).toEqual([
    'prestart',
    'photos',
  ])
  expect(getAllocationForms(null).allFormResults).toEqual([])
})

it('shows an order with its own place, its first start and its last end', () => {
  const shifts: Range[] = [
    [`${date}T09:00:00`, `${date}T17:00:00`],
    [`${date}T07:30:00`, `${date}T15:00:00`],
  ]
  expect(toSupervisorShift(order(1, { shifts }), nobody)).toMatchObject({
    mapCenter: [1, 2],
    location: 'Depot',
    startAt: '7:30 AM',
    endAt: '5:00 PM',
  })
  const withoutMap = order(1, { locationOne: { location: 'Gate 3', coordinates: null } } as object)
  const shown = toSupervisorShift(withoutMap, nobody)
  expect(shown).toMatchObject({ mapCenter: null, location: 'Gate 3' })
  expect(shown).not.toHaveProperty('startAt')
})

it('lists the cards by their start, and those without one last', () => {
  const entry = { ...toSupervisorShift(order(1), nobody), startsAt: `${date}T07:00:00` }
  const day = workerDay(
    [allocation('early', 5, false, '06')],
    [timesheet('empty'), timesheet('late', null, `${date}T15:30:00`)],
  )
  expect(toDayItems(date, [entry], day).map(({ key }) => key)).toEqual([
    'early',
    'supervised order 1',
    `timesheet ${date}T15:30:00`,
    'timesheet empty',
  ])
})

it('keeps the card of a timesheet that the server has given its own id', () => {
  const keys = (...ids: string[]) =>
    toDayItems(
      date,
      [],
      workerDay(
        [],
        ids.map((id) => timesheet(id, allocation('a', 5), `${date}T07:00:00`)),
      ),
    ).map(({ key }) => key)
  expect(keys('VGltZXNoZWV0OjE=')).toEqual(keys('localOnly-1'))
  expect(new Set(keys('localOnly-1', 'localOnly-2')).size).toBe(2)
})

it('knows how far a diary is and whose it is', () => {
  const diary = (fields: object) =>
    shiftSiteDiaryStatus({
      createdBy: null,
      submittedBy: null,
      submittedAt: null,
      clientSignature: null,
      clientSignatureName: null,
      ...fields,
    })
  const signed = { clientSignature: 'data:', clientSignatureName: 'Jo' }
  expect(diary(signed)).toBe('Approved')
  expect(diary({ submittedAt: date, submittedBy: { workerId: 1 } })).toBe('Submitted')
  expect(diary({ submittedAt: date })).toBe('Pending')

  const by = (workerId?: number) => ({
    id: String(workerId),
    isLegacy: false,
    status: 'Pending' as const,
    createdBy: workerId ? { workerId } : null,
  })
  const [own, others] = splitSiteDiariesByCreator(user, [by(7), by(user), by(), by(8), by(7)])
  expect([own.length, others.map((diaries) => diaries.length)]).toEqual([1, [2, 1]])
})

it('takes the draft that was changed first when a day has several', () => {
  const draft = (savedId: string, day: string) =>
    ({ savedId, item: { date: day, order: { id: 3 } } }) as unknown as SavedItem
  expect(
    draftsOfDay(date, [
      draft('1798800000002', date),
      draft('1798800000001', date),
      draft('other', '2024-06-27'),
    ]),
  ).toEqual(new Map([[3, '1798800000001']]))
})

it.each([
  [1, '2024-06-24'],
  [3, '2024-06-26'],
  [4, '2024-06-20'],
  ['7', '2024-06-23'],
  ['soon', '2024-06-24'],
])('begins the week on day %s', (start_day_of_week, expected) => {
  AppStore.platformSettings = { start_day_of_week }
  expect(startOfWeek(date)).toBe(expected)
})
afterEach(() => {
  AppStore.platformSettings = {}
})
