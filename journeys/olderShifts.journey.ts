/*
 * Follows shifts from confirmation to check-out against a local platform, with and without a
 * connection, and opens them by address, map and reminder. The tests arrange the harbour tables
 * directly, act through the page and, where data is sent, read the same tables to see what came
 * in. pendingShift runs before the sign-in, and the id it gives ties the page to the tables. The
 * offline tests keep one order: set up the device's files, sign in, wait for the stored lists,
 * then cut the connection.
 */
import type { Page } from '@playwright/test'
import { DateTime } from 'luxon'
import type { RunningPlatform } from '../local-platform/index'
import { builtAppFolder, expect, test } from './app'
import { stored } from './deviceStorage'
import { drawSignature } from './drawSignature'
import { filesFromTheDevice } from './ownFiles'
import { signInOnPhone } from './phone'
import { signIn } from './signIn'

const OLIVE = 22
const PRESTART = 601
const PLANT = 603

const work = (platform: RunningPlatform) => platform.world.of('harbour')
/** Two pages stand side by side while one slides out: done when only the one before is left. */
async function goBackFrom(page: Page, title: string) {
  // The title picks the banner of the page to leave, because the other page's banner may hold the
  // same button.
  await page.getByRole('banner').filter({ hasText: title }).getByTestId('screen-goBack').click()
  await expect(page.locator('.routePage')).toHaveCount(1)
}
/**
 * The exact name keeps "Add" from matching a longer label, and first() settles it where a button
 * is there more than once.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first()

/** Olive's first shift of today or a later day, which she has still to confirm. */
function pendingShift(platform: RunningPlatform, days = 0) {
  const { allocations, shifts } = work(platform)
  // The day comes from the platform's clock, not the machine's, and is compared as text with the
  // date written in startAt. With days = 1 on 2027-03-04, a start of 2027-03-05T07:00:00+10:00
  // fits.
  const today = work(platform).now().plus({ days }).toISODate()!
  // If no allocation fits, taking id from undefined throws, so the test stops here and not at a
  // missing button later.
  const { id } = allocations.find(
    ({ userId, shiftId }) => userId === OLIVE && shifts.need(shiftId).startAt.startsWith(today),
  )!
  return allocations.change(id, { status: 'pending' })
}

/** What the server has of the shift: check-in, submitted forms and the timesheets of its check-out. */
function arrived(platform: RunningPlatform, id: number) {
  const { allocations, formResults, timesheets } = work(platform)
  const { status, checkIn, checkOut } = allocations.need(id)
  // Forms still in progress are left out. Forms and comments are lists, not flags, so a part that
  // was sent twice shows up as a second entry.
  return {
    status,
    isIn: !!checkIn,
    isOut: !!checkOut,
    forms: formResults
      .where(({ allocationId, inProgress }) => allocationId === id && !inProgress)
      .map(({ formId }) => formId),
    comments: timesheets.where(({ allocationId }) => allocationId === id).map(({ comments }) => comments),
  }
}

/** Confirms the shift, checks in, fills in the form that is asked for, and perhaps others, and checks out. */
async function workTheShift(
  page: Page,
  fillInOthers = async () => {},
  asked = 'Daily prestart is required.',
) {
  // Confirming and checking in each end with a dialog that needs its OK. The timer is the sign
  // that the check-in has taken effect.
  await button(page, 'Confirm').click()
  await button(page, 'OK').click()
  await button(page, 'Check in').click()
  await button(page, 'OK').click()
  await expect(page.getByRole('timer')).toBeVisible()

  // While a form is missing, Check Out brings up the text in asked instead of the timesheet. Daily
  // prestart opens first even when two forms are named.
  const openForm = async () => {
    await button(page, 'Check Out').click()
    await expect(page.getByText(asked)).toBeVisible()
    await button(page, 'Fill out form').click()
    await expect(page.getByText('Form: Daily prestart')).toBeVisible()
  }
  // Whoever walks away from the form is back at the shift, and is asked again when they check out again.
  await openForm()
  await goBackFrom(page, 'Form: Daily prestart')
  await expect(page.getByRole('timer')).toBeVisible()
  // The text has to be gone before the second round, or openForm could find the old one and prove
  // nothing.
  await expect(page.getByText(asked)).toBeHidden()
  await openForm()
  await page.getByRole('radio', { name: 'Yes' }).click()
  await page.getByRole('button', { name: 'Tap to sign' }).click()
  await drawSignature(page)
  await button(page, 'Submit').click()
  // Runs between the first form and the timesheet, which is where a second required form is asked
  // for. By default it does nothing.
  await fillInOthers()

  // The timesheet follows the last form without another tap on Check Out.
  await page.getByRole('textbox', { name: 'Comments' }).fill('Rain from noon')
  await button(page, 'Add').click()
  await expect(page.getByText('Timesheet successfully added.')).toBeVisible()
  await button(page, 'OK').click()
  await expect(page).toHaveURL(/#\/allocations\//)
  await expect(button(page, 'View timesheet')).toBeVisible()
}

/**
 * What arrived gives after workTheShift with the one default form. Compared with toEqual, a
 * prestart sent twice would give [601, 601] and fail.
 */
const allOfIt = {
  status: 'confirmed',
  isIn: true,
  isOut: true,
  forms: [PRESTART],
  comments: ['Rain from noon'],
}

test('a shift of the week is confirmed and worked, and its forms are asked for in turn before the check-out', async ({
  page,
  platform,
}) => {
  const { id, shiftId } = pendingShift(platform)
  const { forms, orderRoles, shifts } = work(platform)
  // The plant form is marked as required and put on the shift's order role after the prestart. The
  // page asks for the two in that same order.
  forms.change(PLANT, { requiredForTimesheets: true })
  orderRoles.change(shifts.need(shiftId).orderRoleId, { formIds: [PRESTART, PLANT] })
  await signIn(page, 'olive')
  await page.getByText('Allocations', { exact: true }).click()
  // Handed to workTheShift as fillInOthers. With the prestart submitted, the text names the plant
  // form alone, and both of its questions need an answer before Submit.
  const inspect = async () => {
    await expect(page.getByText('Plant inspection is required.')).toBeVisible()
    await button(page, 'Fill out form').click()
    for (const question of ['Oil and coolant', 'Lights and alarms'])
      await page.getByRole('group', { name: question }).getByRole('radio', { name: 'Yes' }).click()
    await button(page, 'Submit').click()
  }
  await workTheShift(page, inspect, 'Daily prestart and Plant inspection are required.')
  expect(arrived(platform, id)).toEqual({ ...allOfIt, forms: [PRESTART, PLANT] })
})

test('the same without a connection reaches the server once it is back, each part once', async ({
  page,
  context,
  platform,
}) => {
  const { id } = pendingShift(platform)
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'olive')
  // The lists for work without a connection come one after the other.
  await expect.poll(async () => Object.keys(await stored(page))).toContain('offline.data.new.digitalDockets')
  await context.setOffline(true)
  await page.getByText('Allocations', { exact: true }).click()
  await workTheShift(page)
  // The page already shows the shift as done while the server has nothing of it. Without this
  // check, the one after reconnecting would not show that the parts were sent later.
  expect(arrived(platform, id)).toMatchObject({ status: 'pending', isIn: false, forms: [], comments: [] })

  await context.setOffline(false)
  // The parts may come in one after the other, so the state is polled until the whole of it fits.
  await expect.poll(() => arrived(platform, id)).toEqual(allOfIt)
})

test('hours that were worked without a connection are sent though the shift was renewed meanwhile', async ({
  page,
  context,
  platform,
}) => {
  const { id } = pendingShift(platform)
  const { allocations, forms, timesheets } = work(platform)
  // With no form required, Check Out goes straight to the timesheet, and the confirmed status
  // spares the Confirm step.
  for (const form of forms.all()) forms.change(form.id, { requiredForTimesheets: false })
  allocations.change(id, { status: 'confirmed' })
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'olive')
  await expect.poll(async () => Object.keys(await stored(page))).toContain('offline.data.new.digitalDockets')
  await context.setOffline(true)
  await page.getByText('Allocations', { exact: true }).click()
  await button(page, 'Check in').click()
  await button(page, 'OK').click()
  await button(page, 'Check Out').click()
  await page.getByRole('textbox', { name: 'Comments' }).fill('Rain from noon')
  await button(page, 'Add').click()
  await button(page, 'OK').click()
  await expect(button(page, 'View timesheet')).toBeVisible()

  // Renewing puts the same shift under a new id, so the old one is taken out before add. It
  // happens while the page is offline, so the waiting hours still name the old allocation when
  // they are sent.
  const { id: _, ...place } = allocations.need(id)
  allocations.remove(id)
  const renewed = allocations.add(place)
  await context.setOffline(false)
  // The server refuses the hours because their allocation is gone. They are kept as a failed item
  // that can be opened, with the comment still filled in.
  await page.getByText('1 item failed to sync').click()
  await expect(page.getByText(`There is no allocation ${id}`)).toBeVisible()
  await button(page, 'Review').click()
  await expect(page.getByRole('textbox', { name: 'Comments' })).toHaveValue('Rain from noon')
  await page.getByRole('spinbutton', { name: 'Break time' }).fill('0')
  await button(page, 'Save').click()
  await button(page, 'OK').click()
  await expect(page.getByText('failed to sync')).toBeHidden()
  // Searched under the new id, to show that the saved hours moved to the renewed allocation.
  // toMatchObject also compares the length of a list, so a second timesheet would fail.
  const made = timesheets.where(({ allocationId }) => allocationId === renewed.id)
  expect(made).toMatchObject([{ userId: OLIVE, comments: 'Rain from noon' }])
  await expect(button(page, 'View timesheet')).toBeVisible()
})

/** A page of its own, as when a mail opens the link: another address alone would be a step back. */
const openAddress = (page: Page, path: string) => page.goto(`/?${Date.now()}#${path}`)
const section = (page: Page, name: string) => page.getByRole('region', { name: `accordion-${name}` })

test('a shift of another week opens whole by its address, and its model in the viewer', async ({
  page,
  platform,
}) => {
  const { id, shiftId } = pendingShift(platform, 1)
  // setZone keeps the offset written in the time, where luxon would otherwise convert it to the
  // machine's zone. 2027-03-05T07:00:00+10:00 becomes 2027-03-19T07:00:00+10:00.
  const inTwoWeeks = (time: string) =>
    DateTime.fromISO(time, { setZone: true }).plus({ weeks: 2 }).toISO({ suppressMilliseconds: true })!
  const { startAt, endAt } = work(platform).shifts.need(shiftId)
  work(platform).shifts.change(shiftId, { startAt: inTwoWeeks(startAt), endAt: inTwoWeeks(endAt) })

  await signIn(page, 'olive')
  await page.getByText('Allocations', { exact: true }).click()
  // A change after the # alone would leave the running app in place. The new query loads the
  // document again, so the shift can't come from the list that was open.
  await openAddress(page, `/allocation/${id}`)
  await expect(section(page, 'Details')).toContainText('Teal Creek Bridge Replacement')
  // cccc gives the full name of the weekday, such as Friday, in the shift's own offset.
  await expect(section(page, 'Details')).toContainText(
    DateTime.fromISO(inTwoWeeks(startAt), { setZone: true }).toFormat('cccc'),
  )
  await expect(button(page, 'Confirm')).toBeVisible()

  platform.fail({ path: '/model-viewer/viewer.js', status: 404 })
  await section(page, 'Documents').getByRole('button', { name: 'Documents' }).click()
  await section(page, 'Documents').getByText('View').click()
  await expect(page.getByText('Looks like something went wrong')).toBeVisible()
  await goBackFrom(page, 'Document')
  // The same document is opened again in the running app, so a viewer script that failed once has
  // to be fetched anew.
  platform.recover()
  await section(page, 'Documents').getByText('View').click()
  await expect(page.locator('#viewerDiv')).toContainText('urn:')
  await goBackFrom(page, 'Document')
  await expect(section(page, 'Documents').getByText('View')).toBeVisible()
})

test('a night from Sunday to Monday is in reach on Monday without a connection', async ({
  page,
  context,
  platform,
}) => {
  const { id, shiftId } = pendingShift(platform)
  // Weeks start on Monday in luxon. From Wednesday 2027-03-03 this gives Monday 2027-03-08, and so
  // a shift from Sunday the 7th at 21:00 to Monday at 05:00.
  const monday = work(platform).now().startOf('week').plus({ weeks: 1 })
  const sundayAt = (hour: number) => monday.minus({ days: 1 }).set({ hour }).toISO()!
  const { allocations, shifts, timesheets } = work(platform)
  // The shift has to be checked in but not yet worked off, so hours it already has are taken away.
  for (const { id: other } of timesheets.where(({ allocationId }) => allocationId === id))
    timesheets.remove(other)
  shifts.change(shiftId, { startAt: sundayAt(21), endAt: monday.set({ hour: 5 }).toISO()! })
  const checkIn = { at: sundayAt(21), timeZone: monday.zoneName!, coordinates: null }
  allocations.change(id, { status: 'confirmed', checkIn })

  // Half an hour before the end: the shift is still running, but the week it began in is over.
  const now = monday.set({ hour: 4, minute: 30 })
  const ahead = now.toMillis() - Date.now()
  // The lead is worked out once and added to the real time, so the platform's clock starts at
  // 04:30 and runs on, as the page's does. It changes after monday was taken from the old clock
  // and before the sign-in.
  platform.clock = () => Date.now() + ahead
  await page.clock.install({ time: now.toISO()! })
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'olive')
  await expect.poll(async () => Object.keys(await stored(page))).toContain('offline.data.new.digitalDockets')
  await context.setOffline(true)
  await page.getByText('Allocations', { exact: true }).click()
  // One step back reaches the stretch in which the shift began, served from the stored lists. The
  // second step goes beyond what is stored, and the page says so.
  await button(page, 'goBack').click()
  await expect(page.getByRole('timer')).toBeVisible()
  await expect(button(page, 'Check Out')).toBeInViewport()
  await button(page, 'goBack').click()
  await expect(page.getByText('Limited allocations available in offline mode')).toBeVisible()
  await expect(page.getByRole('timer')).toBeHidden()
})

test('the map of a crew member’s shift outlasts a reload', async ({ page, platform }) => {
  const { id } = pendingShift(platform)
  // The tenant is named so that Sam gets into harbour, where the allocation is. The address opens
  // the map with no earlier page to hand the shift over.
  await signIn(page, 'sam', { tenantId: 'harbour', path: `/#/allocation/${id}/map/` })
  await expect(page.getByText('3 places of interest for this project')).toBeVisible()
})

/**
 * The part of a recorded LocalNotifications call that is read here. One call can carry several
 * notifications.
 */
interface Reminders {
  notifications: { id: number; schedule?: { at: string } }[]
}

test('tomorrow’s shift, confirmed on the phone, gives one reminder that leads to it', async ({
  page,
  platform,
}) => {
  const { id, shiftId } = pendingShift(platform, 1)
  const startAt = Date.parse(work(platform).shifts.need(shiftId).startAt)
  // The function runs in the page, where recordedPhone is, and can't see the test's variables, so
  // the method name is passed in. Calls with one and two notifications give a flat list of three.
  const calls = async (name: string) =>
    (
      await page.evaluate((method) => recordedPhone.callsOf<Reminders>(method), `LocalNotifications.${name}`)
    ).flatMap(({ notifications }) => notifications)

  await signInOnPhone(page, 'olive')
  await openAddress(page, `/allocations/${work(platform).now().plus({ days: 1 }).toISODate()}`)
  await button(page, 'Confirm').click()
  await button(page, 'OK').click()
  // Due five minutes before the start: 06:55 for a shift at 07:00. Notifications for other times
  // are left out.
  const reminders = async () =>
    (await calls('schedule')).filter(({ schedule }) => Date.parse(schedule!.at) === startAt - 5 * 60_000)
  await expect.poll(reminders).toHaveLength(1)
  const [{ id: notificationId }] = (await reminders()) as [{ id: number }]

  // The list is still on its way to another week.
  platform.fail({ operation: 'getAllocationList', delay: 1500, times: 1 })
  await button(page, 'goForward').click()
  // Plays the tap on the reminder while the delayed list is still loading. Its late answer must
  // not take the user away from the shift.
  await page.evaluate(
    (notification) =>
      recordedPhone.play('LocalNotifications', 'localNotificationActionPerformed', { notification }),
    { id: notificationId },
  )
  await expect(page).toHaveURL(new RegExp(`#/allocation/${id}`))
  await expect(section(page, 'Details')).toContainText('Confirmed')
})
