/*
 * Adds demo records around the people of a tenant: qualifications, leave, messages on one order
 * and filled-in forms. Everything is dated from the current moment, so the data look recent
 * whenever they are made. Users, roles, leave types, forms, allocations and timesheets must be
 * there beforehand, since they are looked up here and form results are derived from the
 * timesheets.
 */
import { dayOf, stamp } from '../times'
import type { LeaveStatus, Order } from '../types'
import type { Work } from '../Work'

/** What people hold, when they are away, and what they told each other. */
export function makeCrew(work: Work, [order]: Order[]) {
  const crew = work.users()
  const worker = crew.find(({ isRoleSupervisor }) => !isRoleSupervisor)
  // Without a supervisor the worker also plays the planner and answers their own leave. Without
  // anyone who is not a supervisor, nothing is made at all.
  const planner = crew.find(({ isRoleSupervisor }) => isRoleSupervisor) ?? worker
  if (!worker || !planner) return
  makeQualifications(work, order)
  makeLeave(work, worker.userId, planner.userId)
  makeMessages(work, order, [planner.userId, ...crew.map(({ userId }) => userId)])
  makeFormResults(work, order)
}

function makeQualifications(work: Work, { clientId, projectId }: Order) {
  const concreter = work.roles.find(({ name }) => name === 'Concreter')!
  const project = { projectId: projectId! }
  const kinds = [
    { kind: 'skill', name: 'Concrete finishing', neededFor: { roleId: concreter.id } },
    { kind: 'induction', name: 'Client site rules', neededFor: { clientId } },
    { kind: 'induction', name: 'Work over water', neededFor: project },
    { kind: 'competency', name: 'Working at heights', neededFor: { clientId } },
    { kind: 'competency', name: 'Confined space entry', neededFor: project },
  ] as const
  const today = work.now()
  kinds.forEach((values, kind) => {
    const { id } = work.qualifications.add(values)
    work.users().forEach(({ userId }, who) => {
      // The first two hold everything; further down the list something is missing or has run out.
      const gap = who > 1 && (who + kind) % 4
      // `gap` is false for the first two people. For the third, `who` 2, the five kinds give 2, 3,
      // 0, 1, 2: the first and last ran out 12 days ago, the fourth is missing, and the others
      // hold for 400 more days.
      if (gap === 1) return
      work.heldQualifications.add({
        userId,
        qualificationId: id,
        issuedOn: today.minus({ months: 20 }).toISODate()!,
        expiresOn: today.plus({ days: gap === 2 ? -12 : 400 }).toISODate(),
      })
    })
  })
  // Still to be asked for, by everyone.
  for (const name of ['Dogging licence', 'Excavator ticket', 'First aid', 'Traffic control'])
    work.qualifications.add({ kind: 'competency', name, neededFor: null })
  for (const name of ['Depot yard', 'Rail corridor'])
    work.qualifications.add({ kind: 'induction', name, neededFor: null })
  const last = work.users().at(-1)!
  // Luxon counts weekdays from Monday 1 to Sunday 7. The day off is tomorrow's weekday, so it
  // shows up at once in the days ahead.
  work.availability.add({ userId: last.userId, daysOff: [today.plus({ days: 1 }).weekday] })
}

function makeLeave(work: Work, userId: number, plannerId: number) {
  const today = work.now().startOf('day')
  // `from` and `to` are days from today, both included, and `type` is a place in the list of leave
  // types, so the order in which those were added matters. The tenant's calendar dates are written
  // with a Z as they are, not converted to UTC.
  const add = (from: number, to: number, type: number, status: LeaveStatus, description: string) => {
    // Whatever is no longer pending gets an answer two days after it was asked for. The holiday
    // starting in 24 days was requested 6 days ago and answered 4 days ago.
    const isAnswered = status !== 'PENDING'
    work.leaveRequests.add({
      userId,
      typeId: work.leaveTypes.all()[type].id,
      status,
      startAt: `${today.plus({ days: from }).toISODate()}T00:00:00Z`,
      endAt: `${today.plus({ days: to }).toISODate()}T23:59:59Z`,
      description,
      attachment: type === 1 ? 'demo/leave/certificate.png' : null,
      createdAt: stamp(today.plus({ days: from - 30 })),
      createdBy: userId,
      response: isAnswered
        ? {
            at: stamp(today.plus({ days: from - 28 })),
            userId: plannerId,
            comments: status === 'DECLINED' ? 'The deck is poured that week, sorry.' : null,
          }
        : null,
    })
  }
  add(24, 28, 0, 'APPROVED', 'Family holiday')
  add(52, 52, 2, 'PENDING', '')
  add(-19, -18, 1, 'COMPLETED', 'Flu')
  add(-61, -57, 0, 'DECLINED', 'Long weekend')
}

function makeMessages(work: Work, order: Order, userIds: number[]) {
  // Hours from now, the text, and a picture if there is one.
  const texts: [number, string, string?][] = [
    [-26, 'Concrete is booked for 7:30. Everyone on the deck by 7, please.'],
    [-25, 'Will do.'],
    [-3, 'This is how the formwork looks at pier 3.', 'demo/messages/formwork.png'],
  ]
  // The planner writes first, then the crew in its own order, starting again when there are fewer
  // people than texts. `addedAt` is a number of seconds here, not a text stamp.
  texts.forEach(([hours, comment, attachment = null], i) =>
    work.messages.add({
      orderId: order.id,
      userId: userIds[i % userIds.length],
      comment,
      addedAt: work.now().plus({ hours }).toSeconds(),
      attachment,
      displayInMobile: true,
    }),
  )
}

/** The past days' prestarts are filled in, and today's talk waits for whoever opens it next. */
function makeFormResults(work: Work, order: Order) {
  const prestart = work.forms.find(({ requiredForTimesheets }) => requiredForTimesheets)!
  const talk = work.forms.find(({ collaborative }) => collaborative)!
  const today = work.today()
  // `inProgress` decides the whole shape: a form under way has a text answer, a past version and a
  // lock, and no submission time; a finished one has a radio answer and was submitted when it was
  // created. The lock ends at the moment it was taken, so it holds nobody up.
  const add = (formId: number, allocationId: number, userId: number, at: string, inProgress: boolean) =>
    work.formResults.add({
      formId,
      allocationId,
      orderId: order.id,
      answers: [
        inProgress
          ? { field_id: 1, '$type:text': 1, value: 'Working over water' }
          : { field_id: 1, '$type:radio': 1, value: 'Yes', other: '' },
      ],
      inProgress,
      createdAt: at,
      createdBy: userId,
      modifiedAt: at,
      modifiedBy: userId,
      submittedAt: inProgress ? null : at,
      pastVersions: inProgress ? [{ createdAt: at, createdBy: userId }] : [],
      // Someone had it open until a moment ago.
      lock: inProgress ? { userId, lockedAt: at, expiresAt: at } : null,
    })
  // Only work that was checked out gets a prestart. `get` takes a timesheet without an allocation
  // in its stride, where `need` would refuse.
  for (const { allocationId, userId, createdAt } of work.timesheets.all())
    if (work.allocations.get(allocationId)?.checkOut)
      add(prestart.id, allocationId!, userId, createdAt, false)
  // The first person found on this order today; machines without a worker are passed over. When
  // nobody works on it today, there is no talk.
  const here = work.allocations.find(({ userId, shiftId }) => {
    const shift = work.shifts.need(shiftId)
    return (
      userId !== null &&
      dayOf(shift.startAt) === today &&
      work.orderRoles.need(shift.orderRoleId).orderId === order.id
    )
  })
  if (here) add(talk.id, here.id, here.userId!, work.stamp(), true)
}
