import { AxeBuilder } from '@axe-core/playwright'
import type { Page } from '@playwright/test'
import { DateTime } from 'luxon'
import { resolveRoute, type RouteArguments, type RouteValues } from '../src/state/navigation/resolveRoute'
import type { RoutePattern, ScreenPattern } from '../src/state/navigation/routes'
import { encodeGlobalId } from '../src/util/globalId'
import { test as base, expect } from './app'
import { endTextsInMarkup, FROM_A_TEXT } from './markup'
import { openLink, signInOnPhone } from './phone'
import { signIn } from './signIn'

/** In the tenants of the newer design and of the older one. */
const tenants = { mia: 'ridgeline', sam: 'ridgeline', olive: 'harbour', samInHarbour: 'harbour' }
type Person = keyof typeof tenants

/** Each worker process has a phone of each person, which stays on from row to row. */
const test = base.extend<{ phoneOf: (who: Person) => Promise<Page> }, { phones: Map<Person, Page> }>({
  phones: [async ({}, serve) => serve(new Map()), { scope: 'worker' }],
  phoneOf: async ({ browser, phones }, serve) => {
    await serve(async (who) => {
      const known = phones.get(who)
      if (known) return known
      const phone = await browser.newPage()
      phones.set(who, phone)
      await signInOnPhone(phone, who === 'samInHarbour' ? 'sam' : who, 'android', tenants[who])
      await loaded(phone)
      return phone
    })
  },
})

const id = (type: string, number: number) => encodeGlobalId(type, number)!
const diaryDay = DateTime.now().setZone('Australia/Brisbane').minus({ days: 1 }).toISODate()
const shift = { id: id('TrackingAllocation', 40005) }
const diary = { siteDiaryIdentifier: `${id('Order', 4101)}_${diaryDay}` }
const older = { id: 80002 }
const task = { ...older, orderTaskId: 5101 }
const crew = { ...task, workerIds: [22, 23] }

type Row<Pattern extends RoutePattern> = [
  who: Person,
  heading: string | RegExp,
  ...RouteArguments<Pattern, [from?: string]>,
]
/** Before the sign-in; and what only says that it can't be found. */
type SeenBelow = `/login${string}` | `/legacyLogin${string}` | '/docketTemplate/:id/saved/:savedId'

/** Every screen, by its route: whose it is, what its heading says, and the page that has to fetch its record. */
const screens: { [Pattern in Exclude<ScreenPattern, SeenBelow>]: Row<Pattern> } = {
  '/': ['mia', /Today$/, {}, '/menu'],
  '/menu': ['mia', 'Explore'],
  '/shifts': ['mia', /Today$/],
  '/project-order/:id/:date': ['sam', 'Order Details', { id: id('Order', 4101), date: diaryDay }],
  '/pdf': ['mia', 'PDF Viewer'],
  '/scanner': ['mia', 'Asset scanner'],
  '/journals/:module/:identifier': ['mia', 'Order Messages', { module: 'orders', identifier: 4101 }],
  '/autodesk/view/bimProject/:bimProjectId/bimDocument/:bimDocId': [
    'olive',
    'Document',
    { bimProjectId: 'b.501', bimDocId: 'model-501' },
  ],

  '/siteDiary': ['samInHarbour', 'Daily Site Diary'],
  '/siteDiary/:id': ['samInHarbour', 'Scheduled Site Diary', older],
  '/siteDiary/:id/sign': ['samInHarbour', 'Review and Sign', older],
  '/siteDiary/:id/orderTask/:orderTaskId/workers': ['samInHarbour', /^Concreter.* crew$/, task],
  '/siteDiary/:id/orderTask/:orderTaskId/times': ['samInHarbour', /^Concreter.* crew$/, task],
  '/siteDiary/:id/orderTask/:orderTaskId/allowances': ['samInHarbour', 'Concreter', task],
  '/siteDiary/:id/orderTask/:orderTaskId/times/bulkApply/:workerIds': ['samInHarbour', 'Edit', crew],
  '/siteDiary/:id/orderTask/:orderTaskId/times/bulkSelect/:workerIds': ['samInHarbour', '1 Selected', crew],
  '/siteDiary/:id/additionalQuestions/add': ['samInHarbour', 'Additional questions', older],
  '/siteDiary/:id/chargeableItem/add': ['samInHarbour', 'Add Item', older],
  '/siteDiary/:id/chargeableItem/:chargeableItemId': [
    'samInHarbour',
    'Edit',
    { ...older, chargeableItemId: 86002 },
  ],
  '/siteDiary/:id/note/add': ['samInHarbour', 'Add Note', older],
  '/siteDiary/:id/note/:noteId': ['samInHarbour', 'Edit Note', { ...older, noteId: 1 }],
  '/siteDiary/:id/quantities/actuals': ['samInHarbour', 'Work Completed', older],

  '/forms/:tab/:search?': ['mia', 'Forms', { tab: 'submitted' }],
  '/form/:id/allocation/:alloc_id': ['mia', 'Form: Plant inspection', { id: 603, alloc_id: 40005 }],
  '/form/:id': ['mia', 'Form: Plant inspection', { id: 603 }],
  '/form/:id/saved/:saved_id': ['mia', 'Form', { id: 603, saved_id: 1 }],
  '/formresult/:id/:type?': ['mia', 'Daily prestart', { id: 60001 }],
  '/form/:id/inprogress/:form_result_id': ['mia', 'Form: Toolbox talk', { id: 602, form_result_id: 60019 }],
  '/form/:id/review/:savedId': ['mia', 'Review', { id: 603, savedId: 1 }],
  '/form/failed/:dead_letter_queue_id': ['mia', 'Form', { dead_letter_queue_id: 1 }],

  '/material/add/order/:orderId/orderTask/:orderTaskId?': [
    'mia',
    'Add Chargeable Item',
    { orderId: 4101, orderTaskId: 5101 },
  ],
  '/material/edit/:id': ['mia', 'Edit Chargeable Item', { id: 86001 }],

  '/allocations/:date': ['olive', 'Allocations', { date: 'today' }],
  '/allocation/:id': ['olive', 'Allocation', { id: 40005 }],
  '/allocation/:id/checkout': ['olive', 'Add Timesheet', { id: 40005 }],
  '/allocation/:id/checkout/digitaldocket/:digital_doc_id': [
    'olive',
    'Add Timesheet',
    { id: 40005, digital_doc_id: 66001 },
  ],
  '/allocation/:id/addtimesheet': ['olive', 'Add Timesheet', { id: 40005 }],
  '/allocation/:id/addtimesheet/digitaldocket/:digital_doc_id': [
    'olive',
    'Add Timesheet',
    { id: 40005, digital_doc_id: 66001 },
  ],
  '/allocation/:alloc_id/asset/:id': ['olive', 'Asset #201', { alloc_id: 40005, id: 201 }],
  '/allocation/crewtimesheet/:allocationId/:crewUserAndAllocationIds?': [
    'olive',
    'Add Timesheet',
    { allocationId: 40005 },
  ],
  '/allocation/:alloc_id/docket/:docket_id/crew/:crew_ids?': [
    'olive',
    'Select workers',
    { alloc_id: 40005, docket_id: 651, crew_ids: 'all' },
  ],
  '/allocation/:id/map/:markerId?': ['olive', 'Allocation', { id: 40005, markerId: -1 }],
  '/allocation/:id/timesheetcrew': ['olive', 'Select workers', { id: 40005 }],
  '/crewAllocation/:id': ['olive', 'Allocation', { id: 40012 }],
  '/assets/:id': ['mia', 'Excavator 13 t', { id: id('Asset', 201) }, '/dailyLog'],

  '/timesheets/add': ['olive', 'Add Timesheet'],
  '/timesheets/order/:orderId/add/docket/:search?': ['olive', 'Upload docket', { orderId: 4101 }],
  '/timesheets/:clientId/add/docket/:search?': ['olive', 'Upload docket', { clientId: 301 }],
  '/timesheets/add/docket/:id/details': ['olive', 'Docket', { id: 68001 }],
  '/timesheets/:timesheetId/:clientId/add/docket/:search?': [
    'olive',
    'Upload docket',
    { timesheetId: 70003, clientId: 301 },
  ],
  '/timesheets/:timesheetId/add/digitalDocket/:id/details/readonly/:readonly': [
    'olive',
    'Plant hire docket',
    { timesheetId: 70001, id: 66001, readonly: 'true' },
  ],
  '/timesheets/mytimesheets/:search?': ['olive', 'Timesheets'],
  '/timesheets/mytimesheets/:id/details': ['olive', 'Timesheet #70001', { id: 70001 }],
  '/timesheets/mytimesheets/:id/edit': ['olive', 'Edit Timesheet', { id: 70003 }],
  '/timesheets/mytimesheets/sign/:ids': ['olive', 'Sign timesheets', { ids: 70004 }],
  '/timesheets/supervisor/:search?': ['samInHarbour', 'Timesheets'],
  '/timesheets/supervisor/:id/edit': ['samInHarbour', 'Edit Timesheet', { id: 70003 }],
  '/timesheets/supervisor/crew/select': ['samInHarbour', 'Select workers'],
  '/timesheets/supervisor/crew/add/:userIds?': ['samInHarbour', 'Add Timesheet', { userIds: [22, 23] }],
  '/timesheets/supervisor/:id/details': ['samInHarbour', 'Timesheet #70002', { id: 70002 }],
  '/timesheets/supervisor/sign/:ids': ['samInHarbour', 'Sign timesheets', { ids: 70003 }],
  '/timesheet/failed/:dead_letter_queue_id': ['olive', 'Timesheet', { dead_letter_queue_id: 1 }],
  '/timesheet/new/:id': ['mia', 'Timesheet Not Found', {}],
  '/timesheet/new/site/:id': ['mia', 'Select Client & Project', { id: 1 }],
  '/timesheet/new/role/:id': ['mia', 'Timesheet Not Found', { id: 1 }],
  '/timesheet/new/asset/:id': ['mia', 'Timesheet Not Found', { id: 1 }],
  '/timesheet/:id': ['mia', 'Timesheet #70002', { id: id('Timesheet', 70002) }],

  '/profile': ['mia', /^Mia.* Torres/],
  '/profile/updatepassword': ['mia', 'New Password'],
  '/profile/updatePreference': ['mia', 'Language and Media'],
  '/profile/availability': ['mia', 'Availability'],
  '/profile/availability/addLeaveRequest': ['mia', 'Add Leave Dates'],
  '/profile/mydetails': ['mia', 'My Details'],
  '/profile/compliance/competency': ['mia', 'Competencies'],
  '/profile/compliance/induction': ['mia', 'Inductions'],
  '/profile/request/:type': ['mia', 'Induction Request Form', { type: 'induction' }],
  '/profile/update/:type/:id': ['mia', 'Working at heights', { type: 'competency', id: 1570 }],
  '/profile/leaveRequests/list/:tab': ['mia', 'Leave Requests', { tab: 'upcoming' }],
  '/profile/leaveRequests/:id': ['mia', 'Requested Leave Requests', { id: id('LeaveRequest', 1801) }],

  '/dockets/:tab/:search?': ['mia', 'Dockets', { tab: 'results' }],
  '/docket/capture': ['mia', 'Docket'],
  '/docketTemplate/:id': ['mia', 'Plant hire docket', { id: 651 }],
  '/docketTemplate/:id/allocation/:allocationId/:crewIds?': [
    'mia',
    'Plant hire docket',
    { id: 651, allocationId: 40005 },
  ],
  '/docketTemplate/:id/saved/:savedId/review': ['mia', 'Review', { id: 651, savedId: 1 }],
  '/digitaldocket/view/:id': ['mia', 'Plant hire docket', { id: 66001 }],
  '/digitaldocket/copy/:id': ['mia', 'Plant hire docket', { id: 66001 }],
  '/digitaldocket/failed/:queueId': ['mia', 'Docket', { queueId: 1 }],

  '/dailyLog': ['mia', 'Daily Log'],
  '/dailyLog/timesheets/review': ['mia', 'Submit Timesheets'],
  '/allocations-two/:id': ['mia', 'Allocation', shift],
  '/allocations-two/:id/team': ['mia', 'Team', shift],
  '/allocations-two/:id/team/workers/:workerId': [
    'mia',
    /^Noah.* Webb/,
    { ...shift, workerId: id('WorkerV2', 13) },
    resolveRoute('/allocations-two/:id', shift),
  ],

  '/orders': ['mia', 'Orders'],
  '/orders/:orderId/worker-shift-requests': ['mia', 'Order #4101 - Shifts', { orderId: id('Order', 4101) }],

  '/siteDiary-next/:siteDiaryIdentifier': ['sam', 'Site Diary Overview', diary],
  '/siteDiary-next/:siteDiaryIdentifier/timesheets': ['sam', 'Timesheets', diary],
  '/siteDiary-next/:siteDiaryIdentifier/timesheet/:timesheetId': [
    'sam',
    /^Noah.* Webb/,
    { ...diary, timesheetId: id('Timesheet', 70006) },
  ],
  '/siteDiary-next/:siteDiaryIdentifier/timesheets/bulk/': ['sam', 'Add Timesheets', diary],

  '/myitems': ['mia', 'My Items'],
  '/myitems/documents/:search?': ['mia', 'My Documents'],
  '/myitems/documents/:id/email': ['mia', 'Email document', { id: 1 }],
  '/myitems/assets/:search?': ['mia', 'My Assets'],
  '/myitems/asset/:id/:tab/:search?': ['mia', 'Asset #201', { id: 201, tab: 'documents' }],
  '/myitems/asset/:id/document/:documentId/email': ['mia', 'Email document', { id: 201, documentId: 1 }],
  '/myitems/workers/:search?': ['mia', 'My Crew'],
  '/myitems/worker/:id/:tab/:search?': ['mia', /^Worker: Noah.* Webb/, { id: 13, tab: 'timesheets' }],
  '/myitems/contacts/:search?': ['mia', 'Contacts'],
  '/myitems/orders/list/:search?': ['mia', 'My Orders'],
  '/myitems/orders/create': ['mia', 'Create Order'],
  '/myitems/orders/:id/details': ['mia', 'Order #4101', { id: 4101 }],
  '/myitems/orders/:id/shifts': ['sam', 'Order #4101 Shifts', { id: 4101 }],
  '/myitems/orders/:id/shifts/:shiftId': ['sam', 'Allocations', { id: 4101, shiftId: 20007 }],
  '/myitems/orders/:id/shifts/:shiftId/allocations/:allocationId': [
    'sam',
    'Allocation Details',
    { id: 4101, shiftId: 20007, allocationId: 40005 },
  ],
  '/myitems/crewAllocations': ['sam', 'Crew Allocations'],
  // Nobody is chosen: it leads home.
  '/myitems/addCrewTimesheets/:crewIds': ['sam', /Today$/, { crewIds: [13, 14] }],
}

test.beforeEach(({ platform }) => endTextsInMarkup(platform))

for (const [pattern, [who, heading, params, from]] of Object.entries(screens) as [
  RoutePattern,
  [Person, string | RegExp, RouteValues?, string?],
][])
  test(`${pattern} speaks to those who don’t see it`, async ({ phoneOf }) => {
    const phone = await phoneOf(who)
    if (from) {
      await openLink(phone, from)
      await loaded(phone)
    }
    await openLink(phone, resolveRoute(pattern, params))
    await check(phone, heading)
  })

type Open = (page: Page) => Promise<unknown>

async function openBreak(page: Page) {
  await page.getByTestId('add-button').click()
  await page.locator('ion-action-sheet').getByText('Add Timesheet').click()
  await page.getByText('Teal Creek Bridge Replacement').first().click()
  await page.getByText('Concreter').click()
  await page.getByRole('button', { name: 'Add Break' }).click()
}

const askForLeave: Open = async (page) => {
  await page.getByRole('button', { name: 'New Leave' }).click()
  await page.locator('ion-modal').getByText('Annual leave').click()
}

const staffShift: Open = async (page) => {
  await page.getByText('Concreter').last().click()
  await page.getByText('Add New').click()
}

const addProgress: Open = async (page) => {
  await page.getByRole('button', { name: 'Progress', exact: true }).click()
  await page.getByRole('button', { name: 'Add: Progress' }).click()
}

const openProgress: Open = async (page) => {
  await page.getByRole('button', { name: 'Progress', exact: true }).click()
  await page.getByText('Concrete pour').first().click()
}

/** What opens over a screen, and is closed by the phone's way back. */
const overlays: [name: string, who: Person, path: string, open: Open][] = [
  ['the calendar', 'mia', '/shifts', (page) => page.locator('.day-picker-date').click()],
  [
    'the choice of an activity',
    'mia',
    '/shifts',
    (page) => page.getByTestId('check-in-button').first().click(),
  ],
  ['the choice of a form', 'mia', '/shifts', (page) => page.getByTestId('other-form').first().click()],
  [
    'the messages of an order',
    'mia',
    '/shifts',
    (page) => page.getByTestId('order-messages').first().click(),
  ],
  ['a sheet of buttons', 'mia', '/menu', (page) => page.getByTestId('add-button').click()],
  ['the break in a new timesheet', 'mia', '/menu', openBreak],
  ['a request for leave', 'mia', '/profile/leaveRequests/list/previous', askForLeave],
  ['a docket whose draft is gone', 'mia', '/docketTemplate/651/saved/1', () => Promise.resolve()],
  ['a question', 'mia', '/profile', (page) => page.getByText('Reset Application').click()],
  ['the choice of a worker for a shift', 'mia', '/myitems/orders/4101/shifts', staffShift],
  ['new progress', 'sam', resolveRoute('/siteDiary-next/:siteDiaryIdentifier', diary), addProgress],
  ['progress', 'sam', resolveRoute('/siteDiary-next/:siteDiaryIdentifier', diary), openProgress],
]

for (const [name, who, path, open] of overlays)
  test(`${name} speaks to those who don’t see it`, async ({ phoneOf }) => {
    const phone = await phoneOf(who)
    await openLink(phone, path)
    await loaded(phone)
    await open(phone)
    const overlay = phone.locator('ion-modal, ion-action-sheet').filter({ visible: true })
    await expect(overlay).toHaveCount(1)
    await check(phone)
    await phone.evaluate(() => recordedPhone.play('App', 'backButton'))
    await expect(overlay).toHaveCount(0)
  })

test('the sign-in, the older menu and a short message speak to those who don’t see them', async ({
  page,
}) => {
  await page.goto('/')
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
  await check(page)
  await signIn(page, 'sam', { tenantId: 'harbour' })
  await check(page)
  await page.context().setOffline(true)
  await expect(page.locator('ion-toast')).toBeVisible()
  await check(page)
})

/** What stands in for content has left the screen; the days beside it may still have some. */
const loaded = (page: Page) =>
  page.waitForFunction(() =>
    [...document.querySelectorAll('[aria-busy=true], ion-skeleton-text, ion-spinner, .spinner-overlay')]
      .map((element) => element.getBoundingClientRect())
      .every(
        ({ width, left, right, top, bottom }) =>
          !width || right <= 0 || left >= innerWidth || bottom <= 0 || top >= innerHeight,
      ),
  )

async function check(page: Page, heading?: string | RegExp) {
  if (heading) await expect(page.getByRole('heading', { name: heading }).first()).toBeVisible()
  await loaded(page)
  // What people write stays a text, also when it looks like markup.
  await expect(page.locator(FROM_A_TEXT)).toHaveCount(0)
  // The colours are the brand's.
  const { violations } = await new AxeBuilder({ page })
    .setLegacyMode()
    .options({ resultTypes: ['violations'] })
    .disableRules('color-contrast')
    .analyze()
  const faults = violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  expect(faults).toEqual([])
}
