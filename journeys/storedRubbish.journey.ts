import type { BrowserContext, Locator, Page } from '@playwright/test'
import { parseStored, storageKeys, type StorageRow } from '../src/offline/storageKeys'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'
import { keepOnly, stored } from './deviceStorage'
import { inTheApp, signIn } from './signIn'
import { signInToWork } from './workday'

type Key = keyof typeof storageKeys
type Items = Record<string, unknown>

/** The last two are what an earlier version may have left: entries without what today's have. */
const rubbish = [null, 5, 'rubbish', 'null', {}, [], [null], { old: { formId: 5 } }, [{ id: 5 }]]

/** Of two values of which the same is usable, one will do: a start can't tell them apart. */
function worthTrying(key: Key): unknown[] {
  const { error } = console
  console.error = () => undefined
  const byOutcome = new Map(rubbish.map((value) => [JSON.stringify(parseStored(key, value)), value]))
  console.error = error
  return [...byOutcome.values()]
}

const draftId = '1700000000000'
const draft = {
  id: 601,
  title: 'Prestart',
  item: { id: draftId, result_data: [] },
  updatedTime: '2024-05-06',
}
const unsentChanges = (items: Items) =>
  (items['offline.graphQueue'] as { queueId: string }[]).map(({ queueId }) => queueId)

/** A worker has checked in without a connection and begun a form; then the app was closed. */
async function leaveWork(page: Page, context: BrowserContext, platform: RunningPlatform) {
  const checkIn = await signInToWork(page)
  await context.setOffline(true)
  await checkIn.click()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await page.getByTestId('checkOutButton').waitFor()
  // The check-in ends what was left running the day before, too.
  await expect.poll(async () => unsentChanges(await stored(page)).length).toBe(2)
  await page.goto('about:blank')
  // Nothing of it gets through for now.
  for (const operation of ['saveDailyLogTimesheet', 'updateDailyLogTimesheet'])
    platform.fail({ operation, noAnswer: 'unsent' })
  await context.setOffline(false)
  const device = await context.newPage()
  await device.goto('/flags')
  // What the page was still writing as it went would join what the next start finds.
  await device.evaluate(() => localStorage.removeItem('left_writes'))
  return { device, sound: { ...(await stored(device)), forms_multisave: { [draftId]: draft } } }
}

const rows = Object.entries<StorageRow>(storageKeys) as [Key, StorageRow][]
const atStart = rows.filter(([, row]) => row.atStart)
const others = rows.filter(([, row]) => !row.atStart)

test.describe('the app starts with its unsent work whatever lies there', () => {
  for (const whose of new Set(atStart.map(([, row]) => row.whose)))
    test(`under the keys of "${whose}"`, async ({ page, context, platform }) => {
      const { device, sound } = await leaveWork(page, context, platform)
      const shown: { [Name in Key]?: Locator } = {
        authenticationData: page.getByText('Hey there!'),
        'offline.graphQueue': page.locator('.allocation-card-body').first(),
      }
      const keys = atStart.flatMap(([key, row]) => (row.whose === whose ? key : []))
      for (const key of keys)
        for (const value of worthTrying(key))
          await test.step(`${key}: ${JSON.stringify(value)}`, async () => {
            await keepOnly(device, { ...sound, [key]: value })
            await page.goto('/')
            await expect(shown[key] ?? page.getByTestId('checkOutButton')).toBeVisible()
            const left = await stored(device)
            if (key !== 'offline.graphQueue') expect(unsentChanges(left)).toEqual(unsentChanges(sound))
            if (key !== 'forms_multisave') expect(left.forms_multisave).toHaveProperty(draftId)
            await page.goto('about:blank')
          })
    })

  test('under all other keys', async ({ page, context, platform }) => {
    const { device, sound } = await leaveWork(page, context, platform)
    for (const value of rubbish)
      await test.step(JSON.stringify(value), async () => {
        const text = typeof value === 'string' ? value : JSON.stringify(value)
        await keepOnly(device, { ...sound, ...Object.fromEntries(others.map(([key]) => [key, value])) })
        await device.evaluate(([keys, text]) => keys.forEach((key) => localStorage.setItem(key, text)), [
          others.flatMap(([key, { at }]) => (at === 'page' ? key : [])),
          text,
        ] as const)
        await page.goto('/')
        await expect(page.getByTestId('checkOutButton')).toBeVisible()
        const left = await stored(device)
        expect(unsentChanges(left)).toEqual(unsentChanges(sound))
        expect(left.forms_multisave).toHaveProperty(draftId)
        await page.goto('about:blank')
      })
  })
})

test('a start that gets no answer of the storage says so, and goes on as soon as it does', async ({
  page,
  context,
}) => {
  await signIn(page, 'mia')
  const holder = await context.newPage()
  await holder.goto('/flags')
  await holder.evaluate(() => {
    const request = indexedDB.open('keyval-store')
    request.onsuccess = () => {
      const store = request.result.transaction('keyval', 'readwrite').objectStore('keyval')
      const hold = () => document.title !== 'free' && (store.get('user').onsuccess = hold)
      hold()
    }
  })
  await page.bringToFront()
  await page.reload()
  await expect(page.getByText('Please close all its windows')).toBeVisible()
  await holder.evaluate(() => (document.title = 'free'))
  await inTheApp(page)
})
