/*
 * Plays whole working days at random on several devices or tabs and counts the entries that were
 * lost, doubled or given wrong minutes. For each day it resets the platform, opens the devices
 * with clocks that may be wrong, and taps while the connection is spoilt. `TrackedDay` records
 * each tap as it should count, `SharedTime` moves the time, and at the end the record is compared
 * with what the platform holds. A day's choices come from its seed, so a bad day can be played
 * again.
 */
import { seeded } from '../../local-platform/seeded'
import type { DevicesBench } from './devicesPage'
import type { Figure } from './figure'
import { type Bench, measureInPage } from './inPage'
import { SharedTime } from './sharedTime'
import { spoilConnection } from './spoilConnection'
import { TrackedDay } from './trackedDay'

declare const bench: DevicesBench

/** `DAYS=50 npm run bench -- devices` plays more of them. */
const DAYS = Number(process.env.DAYS ?? 10)
const TAPS = 12
const MINUTE = 60_000
const mia = 11

/** Two shifts at the same time, so that the worker can turn from one to the other. */
function prepareDay({ platform }: Bench) {
  // Without this, entries of the day before would be counted in the next one.
  platform.reset()
  const work = platform.world.of('ridgeline')
  const today = work.now().startOf('day')
  const date = today.toISODate()!
  const allocations = work.allocations
    .where(({ userId }) => userId === mia)
    .filter(({ shiftId }) => work.shifts.need(shiftId).startAt.startsWith(date))
  // Both shifts last from 7:00 to 18:00 in the world's time zone, so they stay open to taps side
  // by side.
  const [startAt, endAt] = [7, 18].map((hour) => today.set({ hour }).toISO()!)
  for (const { shiftId } of allocations) work.shifts.change(shiftId, { startAt, endAt })
  return { date, begin: Date.parse(startAt!), day: new TrackedDay(allocations.map(({ id }) => id)) }
}

/** `tabs` says of each device how many the worker has open on it. */
async function playDay(it: Bench, seed: number, tabs: readonly number[]) {
  const { platform, openDevice } = it
  // Choices are drawn from one sequence. An added or moved call to `random` changes everything
  // that follows for the same seed.
  const random = seeded(seed)
  const chance = (part: number) => random() < part
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!
  // Half of the clocks are right, the others up to two hours off either way. A draw of 0.75 gives
  // (0.75 - 0.5) * 240 = 60 minutes fast.
  const wrongTime = () => (chance(0.5) ? 0 : Math.round((random() - 0.5) * 240) * MINUTE)

  const { date, begin, day } = prepareDay(it)
  const work = platform.world.of('ridgeline')
  const activities = work.activities.all().filter(({ isPayable, isSystem }) => isPayable && !isSystem)
  // Lasts 30 days in seconds, far longer than the played day with its wrong clocks.
  const token = await platform.tokenOf('ridgeline', mia, 30 * 24 * 3600)
  const devices = await Promise.all(
    tabs.map(async (count) => {
      const first = await openDevice({ timezoneId: work.timeZone })
      // Further tabs are opened from the first, so they share its browser context and with it the
      // stored data.
      return [first, ...(await Promise.all(Array.from({ length: count - 1 }, first.openTab)))]
    }),
  )
  for (const device of devices) {
    // Drawn once per device, since its tabs share one clock. It is installed before the app is
    // opened, so the app never sees the real time.
    const time = begin + wrongTime()
    for (const { page } of device) await page.clock.install({ time })
  }
  const time = new SharedTime(platform, devices.flat(), begin)
  for (const { page, open } of devices.flat()) {
    await open()
    await page.evaluate(([text, today]) => bench.begin(text, today), [token, date] as const)
  }

  // Starts only after every page has begun, so the first loading has a good connection.
  const restore = spoilConnection(platform, random)
  for (let tapped = 0; tapped < TAPS; tapped++) {
    // Between 1 and 41 minutes pass before each tap.
    await time.pass(Math.round((1 + 40 * random()) * MINUTE))
    const device = pick(devices)
    const { page } = pick(device)
    const name = `device ${devices.indexOf(device)}`
    await page.evaluate(() => bench.turnTo())
    if (chance(0.3)) {
      const isOnline = chance(0.5)
      day.note(`${name} ${isOnline ? 'online' : 'offline'}`, time.now())
      await page.evaluate((is) => bench.connect(is), isOnline)
    }
    if (chance(0.15)) {
      const wrong = wrongTime()
      for (const tab of device) await time.setClock(tab, wrong)
    }
    await page.evaluate(() => bench.lookAtDay())
    const offers = await page.evaluate(() => bench.offers())
    // A page that is offline or behind may offer a tap that no longer fits, such as a second
    // check-in for a shift begun elsewhere. Only taps that the day's own record allows are used.
    const possible = offers.filter(([shift, tap]) => day.canTap(shift, tap))
    if (possible.length === 0) break
    const [shift, tap] = pick(possible)
    const activity = pick(activities).name
    day.note(`${name} ${tap} ${shift} ${activity}`, time.now())
    // Recorded with the shared time, not the device's clock, because the hours must come out right
    // even where that clock is wrong.
    day.tap(shift, tap, activity, time.now())
    await page.evaluate(([kind, id, what]) => bench.tap(kind, id, what), [tap, shift, activity] as const)
  }

  restore()
  // One tab per device is enough to send what is left.
  const inUse = devices.map(([first]) => first!.page)
  for (const page of inUse) {
    await page.evaluate(() => bench.turnTo())
    await page.evaluate(() => bench.connect(true))
  }
  // Ends after two minutes in a row with nothing unsent. If a change turns up in the second
  // minute, the count goes back to 0.
  for (let calm = 0; calm < 2;) {
    await time.pass(MINUTE)
    const unsent = await Promise.all(inUse.map((page) => page.evaluate(() => bench.unsent())))
    calm = unsent.some(Boolean) ? 0 : calm + 1
  }
  for (const page of inUse) await page.context().close()
  return day.compare(platform)
}

/**
 * A worker tracks days on whichever device or tab is at hand, while connections fail and clocks are put right. What they
 * tapped must be at the server in the end, once and with the right hours.
 */
export const measure = (): Promise<Figure[]> =>
  measureInPage('scripts/bench/devicesPage.ts', async (it) => {
    const figures: Figure[] = []
    for (const [where, tabs] of [
      ['on two devices', [1, 1]],
      ['in two tabs', [2]],
    ] as const) {
      const total = { lost: 0, doubled: 0, minutes: 0 }
      // Both arrangements use the same seeds, from 1 to `DAYS`.
      for (let seed = 1; seed <= DAYS; seed++) {
        const result = await playDay(it, seed, tabs)
        for (const name of ['lost', 'doubled', 'minutes'] as const) total[name] += result[name]
      }
      console.log(`${DAYS} days of ${TAPS} taps ${where}`)
      figures.push(
        { name: `entries lost ${where}`, value: total.lost, limit: 0 },
        { name: `entries doubled ${where}`, value: total.doubled, limit: 0 },
        { name: `minutes wrong ${where}`, value: total.minutes, limit: 0 },
      )
    }
    return figures
  })
