/*
 * Makes a site diary for each of the three days before today, with notes, progress, a concrete
 * delivery and its docket. Diaries are filled and signed through the functions in `../diaries`,
 * while deliveries and dockets go straight into their tables. Timesheets must have been made
 * earlier, because the completed ones of each day are linked here. Nothing is made without a
 * project supervisor.
 */
import { DateTime } from 'luxon'
import { changeDiary, diaryOf, linkTimesheets, signDiary } from '../diaries'
import { dayOf, stamp } from '../times'
import type { Order } from '../types'
import type { Work } from '../Work'
import { signature } from './days'

/** The last days' diaries of the busiest order: signed by the client, signed by the supervisor, and begun. */
export function makeDiaries(work: Work, order: Order) {
  const supervisor = work.users().find(({ isProjectSupervisor }) => isProjectSupervisor)
  if (!supervisor) return
  // The length sets the number of days: 22 belongs to three days ago and 18 to yesterday.
  const amounts = [22, 31, 18]
  amounts.forEach((amount, i) => {
    const day = work
      .now()
      .startOf('day')
      .minus({ days: amounts.length - i })
    const evening = stamp(day.set({ hour: 16 }))
    const date = dayOf(evening)
    // The order needs at least two activities, as both are read below.
    const [main, other] = order.activities
    // A function, so that each use has an id of its own although the file is the same for the
    // whole day.
    const image = () => ({ id: work.newId(), file: `demo/diaries/${date}.png` })
    const diary = changeDiary(work, supervisor, diaryOf(work, order.id, date), {
      notes: [
        {
          id: work.newId(),
          description: ['Pump arrived late', 'Deck poured to pier 3', 'Curing blankets laid'][i],
          attachment: i < 2 ? 'demo/diaries/deck.png' : null,
        },
      ],
      manualWeather: i === 2 ? 'PARTLYCLOUDY' : null,
      answers: JSON.stringify([{ field_id: 1, value: 'No' }]),
      quantity: { id: work.newId(), amount, comment: '', images: [image()] },
      progress: [
        {
          id: work.newId(),
          activityId: main.activityId,
          amount,
          comment: 'Poured before noon',
          images: [image()],
        },
        { id: work.newId(), activityId: other.activityId, amount: amount * 2, comment: '', images: [] },
      ],
    })
    // Added before the delivery, which refers to it by id.
    const docket = work.capturedDockets.add({
      number: `RC-${77120 + i}`,
      date,
      comments: null,
      picture: `demo/dockets/RC-${77120 + i}.png`,
    })
    const [concrete] = work.materials.all()
    work.materialTransactions.add({
      orderId: order.id,
      orderRoleId: null,
      siteDiaryId: diary.id,
      materialId: concrete.id,
      quantity: amount,
      rate: concrete.rate,
      assetId: work.assets.find(({ name }) => name === 'Concrete pump truck')!.id,
      supplierId: work.suppliers.all()[0].id,
      activityId: main.activityId,
      comments: '',
      capturedDocketIds: [docket.id],
      createdAt: evening,
      createdBy: supervisor.userId,
      modifiedAt: evening,
      modifiedBy: null,
    })
    // Timesheets that are running or finished but not submitted have no `completedAt` and stay
    // unlinked.
    const done = work.timesheets.where(
      (timesheet) =>
        timesheet.orderId === order.id && timesheet.date === date && timesheet.completedAt !== null,
    )
    linkTimesheets(
      work,
      diary,
      done.map(({ id }) => id),
    )
    // The oldest diary has both signatures, the next only the supervisor's. Yesterday's stays
    // open, with weather entered by hand instead of readings.
    if (i < 2)
      signDiary(work, supervisor, diary, {
        at: evening,
        signature: signature(work.nameOf(supervisor.userId)),
        client: i === 0 ? { name: 'Harriet Voss', signature: signature('Harriet Voss') } : null,
        weather: readings(work, order, day),
      })
    // Comes last, so that the evening of that day stands whatever times the calls above have
    // written.
    work.diaries.change(diary.id, { createdAt: evening, modifiedAt: evening })
  })
}

function readings(work: Work, order: Order, day: DateTime) {
  // Three readings, at 17, 20 and 23 degrees, with rain only in the last.
  return [7, 10, 13].map((hour, i) => ({
    measuredAt: stamp(day.set({ hour })),
    timezone: work.timeZone,
    coordinates: order.locationOne?.coordinates ?? null,
    location: order.locationOne?.location ?? null,
    description: ['Clear', 'Clouds', 'Rain'][i],
    temperatureDegreesC: 17 + i * 3,
    rainMm: i === 2 ? 1.2 : 0,
    snowMm: 0,
  }))
}
