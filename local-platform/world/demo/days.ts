/*
 * Fills the demo calendar around today with shifts, allocations, timesheets and dockets. Plans
 * written as short entries are turned into allocations one by one; a shift is made the first time
 * an entry needs it and shared by those that follow. An entry with progress also gets a timesheet,
 * which sets check-in and check-out on its allocation, and an approved one brings two dockets.
 * Users, orders with their roles, assets, activities, allowances and docket templates must exist
 * before this runs.
 */
import { DateTime } from 'luxon'
import { dayOf, stamp } from '../times'
import type { Allocation, AllocationStatus, Order, Shift } from '../types'
import type { Work } from '../Work'

type Part = 'day' | 'late' | 'night'
/**
 * With 'none' there is no timesheet. 'running' has no check-out, 'finished' has one, 'submitted'
 * adds the worker's signature and an allowance, and 'approved' adds the client's signature and the
 * dockets.
 */
type Progress = 'none' | 'running' | 'finished' | 'submitted' | 'approved'

/** Days from today, which of the orders, the part of the day, the answer, and how far the timesheet has come */
type Entry = [day: number, order: number, part: Part, status: AllocationStatus, progress?: Progress]

/**
 * One list for each of the first crew members, matched by their place among those who are not
 * supervisors. The order in an entry is a place in the `orders` array, not an id.
 */
const OWN_DAYS: Entry[][] = [
  [
    [-4, 0, 'day', 'confirmed', 'approved'],
    [-3, 0, 'day', 'confirmed', 'submitted'],
    [-2, 0, 'day', 'confirmed', 'finished'],
    // Forgot to check out.
    [-1, 0, 'day', 'confirmed', 'running'],
    [0, 0, 'day', 'confirmed'],
    [0, 2, 'late', 'pending'],
    [1, 0, 'day', 'pending'],
    [2, 1, 'night', 'confirmed'],
    [3, 0, 'day', 'declined'],
    [4, 0, 'day', 'confirmed'],
  ],
  [
    [-2, 0, 'day', 'confirmed', 'approved'],
    [-1, 0, 'day', 'confirmed', 'submitted'],
    [0, 0, 'day', 'confirmed'],
    [0, 2, 'night', 'confirmed'],
    [1, 0, 'day', 'confirmed'],
  ],
  [
    [-1, 0, 'day', 'confirmed', 'submitted'],
    [0, 0, 'day', 'confirmed', 'running'],
    [1, 0, 'day', 'confirmed'],
  ],
  [
    [-1, 0, 'day', 'confirmed', 'submitted'],
    [0, 0, 'day', 'confirmed', 'submitted'],
    [1, 0, 'day', 'pending'],
  ],
]
const crewDays = (order: number): Entry[] => [
  [-1, order, 'day', 'confirmed', 'submitted'],
  [0, order, 'day', 'confirmed'],
  [1, order, 'day', 'pending'],
]
/** Where everyone else works: three on each order, and who is left over is free. */
const OTHER_ORDERS = [1, 1, 1, 2, 2, 2, 4, 4, 4]

/** Who works where around today, with their timesheets. */
export function makeDays(work: Work, orders: Order[]) {
  const now = work.now()
  // One maker serves the whole run, because it remembers the shifts already made. A second one
  // would make them again.
  const shiftOf = shiftMaker(work, orders, now)
  const crew = work.users().filter(({ isRoleSupervisor }) => !isRoleSupervisor)
  const supervisors = work.users().filter(({ isRoleSupervisor }) => isRoleSupervisor)

  const allocate = (userId: number, entry: Entry, role?: string) => {
    const [day, order, part, status, progress = 'none'] = entry
    const shift = shiftOf(order, day, part, role)
    const { roleId } = work.orderRoles.need(shift.orderRoleId)
    // People of one role are spread over its machines by their id: with three machines, user 7
    // gets the one at place 1. A role without machines gives null.
    const assetIds = work.roles.need(roleId).assetIds
    const allocation = work.allocations.add({
      shiftId: shift.id,
      userId,
      assetId: assetIds.length ? assetIds[userId % assetIds.length] : null,
      status,
      checkIn: null,
      checkOut: null,
    })
    if (progress !== 'none') makeTimesheet(work, allocation, shift, progress)
  }
  // After the four lists above, members 4 to 12 take the nine places in `OTHER_ORDERS`. From 13 on
  // the order is -1, which is not in `orders`, so the filter leaves them no days. The same happens
  // when a listed order does not exist.
  const daysOf = (i: number) =>
    OWN_DAYS[i] ?? crewDays(OTHER_ORDERS[i - OWN_DAYS.length] ?? -1).filter(([, order]) => orders[order])
  crew.forEach(({ userId }, i) =>
    daysOf(i).forEach((entry) =>
      // The third drives the machines.
      allocate(userId, entry, i === 2 ? 'Plant operator' : undefined),
    ),
  )
  // The entry's own status is skipped and 'confirmed' put in its place, so tomorrow is settled for
  // supervisors while it is still pending for the crew.
  supervisors.forEach(({ userId }) =>
    crewDays(1).forEach(([day, order, part, , progress]) =>
      allocate(userId, [day, order, part, 'confirmed', progress], 'Site supervisor'),
    ),
  )
  // An allocation of a machine alone, with no worker. Without a role name `shiftOf` takes the
  // order's first role, so the pump joins the shift that the first crew members have today.
  const pump = work.assets.find(({ name }) => name === 'Concrete pump truck')!
  work.allocations.add({
    shiftId: shiftOf(0, 0, 'day').id,
    userId: null,
    assetId: pump.id,
    status: 'confirmed',
    checkIn: null,
    checkOut: null,
  })
  // Open places on the days to come
  orders.forEach(({ id, status }, order) => {
    // Every role of an order gets a day shift on each of the next six days. Where the crew already
    // has one, `shiftOf` returns it, so nothing is doubled.
    if (status === 'COMPLETED' || status === 'QUOTE') return
    for (const { roleId } of work.orderRoles.where(({ orderId }) => orderId === id))
      for (let day = 1; day <= 6; day++) shiftOf(order, day, 'day', work.roles.need(roleId).name)
  })
}

function shiftMaker(work: Work, orders: Order[], now: DateTime) {
  const made = new Map<string, Shift>()
  return (order: number, day: number, part: Part, roleName?: string): Shift => {
    // Without a name the order's first role is taken. A name must belong to a role of that order,
    // or the next step fails on `role.id`.
    const role = work.orderRoles.find(
      ({ orderId, roleId }) =>
        orderId === orders[order].id && (!roleName || work.roles.need(roleId).name === roleName),
    )!
    // For example "5101,-1,day": the role on the order, yesterday, the day part. Everyone with the
    // same three shares one shift.
    const key = [role.id, day, part].join()
    const known = made.get(key)
    if (known) return known
    const [start, hours] = times(now, day, part)
    const shift = work.shifts.add({
      orderRoleId: role.id,
      startAt: stamp(start),
      endAt: stamp(start.plus({ hours })),
      description: part === 'night' ? 'Night shift: bring your lights' : role.description,
      workersRequired: 3,
    })
    made.set(key, shift)
    return shift
  }
}

/**
 * A shift's start and length. Days begin at 7; only today's moves, so that it is running at any hour of the day and
 * still ends today.
 */
function times(now: DateTime, day: number, part: Part): [DateTime, number] {
  const midnight = now.startOf('day').plus({ days: day })
  const isWorkingHour = now.hour >= 8 && now.hour < 15
  // Any day but today starts at 7, and so does today between 8:00 and 14:59. Otherwise it began
  // two hours ago, held between 0 and 15: at 5:00 the shift runs from 3:00 to 11:30, at 18:00 from
  // 15:00 to 23:30.
  const start = day || isWorkingHour ? 7 : Math.min(Math.max(now.hour - 2, 0), 15)
  if (part === 'night') return [midnight.set({ hour: 21 }), 8]
  // 510 minutes are the 8.5 hours of the day part, so the late part begins just as that ends:
  // 15:30 to 18:30 after a start at 7.
  return part === 'late'
    ? [midnight.plus({ minutes: start * 60 + 510 }), 3]
    : [midnight.plus({ minutes: start * 60 }), 8.5]
}

function makeTimesheet(work: Work, allocation: Allocation, shift: Shift, progress: Progress) {
  const { roleId, orderId } = work.orderRoles.need(shift.orderRoleId)
  const order = work.orders.need(orderId)
  const { coordinates = null } = order.locationOne ?? {}
  // Keeps the offset written in the text; otherwise Luxon would move the time to the zone of the
  // machine this runs on.
  const start = DateTime.fromISO(shift.startAt, { setZone: true })
  const after = (hours: number) => stamp(start.plus({ hours }))
  // An order with a single activity has it both before and after the break.
  const [first, second = first] = order.activities.map(({ activityId }) => activityId)
  const pause = work.activities.find(({ isSystem, name }) => isSystem && name === 'Break')!.id
  // Passing `undefined` as the end brings in the default, so an entry still running ends where it
  // starts.
  const entry = (activityId: number, startAt: string, endAt = startAt) => ({
    id: work.newId(),
    activityId,
    startAt,
    endAt,
    minutes: null,
  })
  const isRunning = progress === 'running'
  const isApproved = progress === 'approved'
  const isSigned = progress === 'submitted' || isApproved
  // Today's work is one entry up to the current minute. A past day from 7:00 has work until 12:00,
  // a break until 12:30 and work until 15:30. On an approved day the second stretch starts at
  // 12:00, as its break has no clock times.
  const entries = start.hasSame(work.now(), 'day')
    ? [entry(first, after(0), isRunning ? undefined : stamp(work.now().startOf('minute')))]
    : [
        entry(first, after(0), after(5)),
        // An approved day has its break as minutes only, as older devices send it.
        isApproved
          ? { ...entry(pause, ''), startAt: null, endAt: null, minutes: 30 }
          : entry(pause, after(5), after(5.5)),
        entry(second, after(isApproved ? 5 : 5.5), isRunning ? undefined : after(8.5)),
      ]
  // The end of the last entry serves as check-out and, on a signed sheet, as the time of
  // completion, so the three agree.
  const endAt = entries.at(-1)!.endAt!
  const check = { timeZone: work.timeZone, coordinates }
  work.allocations.change(allocation.id, {
    checkIn: { ...check, at: after(0) },
    checkOut: isRunning ? null : { ...check, at: endAt },
  })
  const name = work.nameOf(allocation.userId!)
  const ute = work.assets.find((asset) => asset.name === 'Site ute 1')!
  // The allocated machine is listed without times, still to be filled in. Someone without a
  // machine has the ute for the first hour, but only on a signed sheet. The dockets are made while
  // these values are put together, so their ids are ready to be stored.
  work.timesheets.add({
    date: dayOf(shift.startAt),
    userId: allocation.userId!,
    allocationId: allocation.id,
    orderId,
    siteDiaryId: null,
    clientId: order.clientId,
    projectId: order.projectId,
    roleId,
    entries,
    assetTimes: allocation.assetId
      ? [{ id: work.newId(), assetId: allocation.assetId, startAt: null, endAt: null }]
      : isSigned
        ? [{ id: work.newId(), assetId: ute.id, startAt: after(0), endAt: after(1) }]
        : [],
    allowanceIds: isSigned ? [work.allowances.all()[0].id] : [],
    location: order.locationOne?.location ?? null,
    coordinates,
    comments: '',
    signature: isSigned ? signature(name) : null,
    signatureName: isSigned ? name : null,
    clientSignature: isApproved ? signature('Harriet Voss') : null,
    clientSignatureName: isApproved ? 'Harriet Voss' : null,
    completedAt: isSigned ? endAt : null,
    isApproved,
    isProcessed: false,
    ...(isApproved
      ? makeDockets(work, allocation, after(8))
      : { capturedDocketId: null, digitalDocketId: null }),
    createdAt: after(0),
    createdBy: allocation.userId!,
    modifiedBy: isApproved
      ? (work.users().find(({ isRoleSupervisor }) => isRoleSupervisor)?.userId ?? null)
      : null,
  })
}

/**
 * The id goes in as text, with the name beside it as it reads now; a later change of name does not
 * reach this answer.
 */
const workerRow = (work: Work, userId: number) => ({
  field_id: 1,
  '$type:fieldgroup': 1,
  results: [{ field_id: 1, '$type:dropahead': 1, value: String(userId), label: work.nameOf(userId) }],
})

/** The photographed and the digital docket that came with the work */
function makeDockets(work: Work, { id, userId }: Allocation, at: string) {
  // Taken from the allocation, e.g. D-40001, and used for the picture's file name too.
  const number = `D-${id}`
  return {
    capturedDocketId: work.capturedDockets.add({
      number,
      date: dayOf(at),
      comments: null,
      picture: `demo/dockets/${number}.png`,
    }).id,
    digitalDocketId: work.digitalDockets.add({
      templateId: work.docketTemplates.all()[0].id,
      orderId: null,
      answers: [
        { field_id: 1, '$type:array': 1, results: [workerRow(work, userId!)] },
        { field_id: 2, '$type:text': 1, value: 'Excavator 5 t' },
        { field_id: 3, '$type:number': 1, value: 6 },
      ],
      signature: signature('Harriet Voss'),
      signatureName: 'Harriet Voss',
      createdAt: at,
      createdBy: userId!,
    }).id,
  }
}

/** A name in handwriting, as a picture that needs no file */
export const signature = (name: string): string =>
  'data:image/svg+xml,' +
  encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="120"><text x="20" y="75" font-family="cursive" font-size="38" font-style="italic">${name}</text></svg>`,
  )
