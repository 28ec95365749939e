// @vitest-environment node
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../../local-platform'
import { openApp, type RunningApp } from '#/testing/appOnPlatform'
import type { AllocationRow } from './AllocationRow'

let platform: RunningPlatform
let app: RunningApp
beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
beforeEach(async () => {
  platform.reset()
  app = await openApp(platform, true, { tenantId: 'ridgeline', userId: 12 })
  await app.signIn()
})
afterEach(() => app.close())

/** Tomorrow's shift of the first order with a role, as the planning screens have read it. */
async function openShift(role: string) {
  const { getOrderShifts, getShiftDetails } = app.documents
  const work = platform.world.of('ridgeline')
  const orderDbId = work.orders.all()[0]!.id
  const tomorrow = work.now().plus({ days: 1 }).toISODate()!
  const ask = (fetchPolicy: 'network-only' | 'cache-only') =>
    app.graphClient.query({ query: getOrderShifts, variables: { orderDbId }, fetchPolicy })
  const { data } = await ask('network-only')
  const { id } = data!.shifts!.find(
    ({ startAt, workerRole }) => startAt.startsWith(tomorrow) && workerRole?.name === role,
  )!
  const askForStaff = (fetchPolicy: 'network-only' | 'cache-only') =>
    app.graphClient.query({
      query: getShiftDetails,
      variables: { shiftId: id, allocationsFirst: 25 },
      fetchPolicy,
    })
  await askForStaff('network-only')
  const { savedRow, stagedRow } = await import('./AllocationRow')
  const saving = await import('./saveAllocations')
  /** The card and the rows of the shift. */
  const read = async (fetchPolicy: 'network-only' | 'cache-only') => {
    const { workersStatus, assetsStatus } = (await ask(fetchPolicy)).data!.shifts!.find(
      (shift) => shift.id === id,
    )!
    const { allocations } = (await askForStaff(fetchPolicy)).data!.shifts![0]!
    const rows = allocations!.edges.map(({ node }) => savedRow(node)).sort((a, b) => a.id.localeCompare(b.id))
    // Each answer has addresses of its own for the pictures.
    const staff = rows.map(({ id, worker, asset }) => [id, worker?.name, asset?.name])
    return { workersStatus, assetsStatus, staff }
  }
  return {
    read,
    stagedRow,
    add: async (...rows: AllocationRow[]) => (await saving.onAllocateResources(id, rows, 'form')).success,
    save: (edit: Pick<Parameters<typeof saving.saveStaff>[1], 'shown' | 'additions'>) =>
      saving.saveStaff(id, { ...edit, areAll: true, removals: [], draft: 'form', onRemoved: () => {} }),
    remove: async (...rows: AllocationRow[]) => (await saving.onDeleteAllocations(id, rows)).success,
  }
}

const resource = (id: number) => ({ id, name: '', picture: null })

test.each(['Plant operator', 'Traffic controller'])(
  'the device shows the staff of a %s’s shift as the server has it after each change',
  async (role) => {
    const shift = await openShift(role)
    const isAsServer = async () =>
      expect(await shift.read('cache-only')).toEqual(await shift.read('network-only'))
    const asset = role === 'Plant operator' ? resource(201) : undefined
    const [one, two, three, four] = [101, 102, 103, 104].map((id) =>
      shift.stagedRow({ worker: resource(id), asset }),
    )
    expect(await shift.add(one!, two!, three!)).toBe(true)
    await isAsServer()
    platform.fail({ operation: 'allocateResources', noAnswer: 'lost', times: 1 })
    expect([await shift.add(four!), await shift.add(four!)]).toEqual([false, true])
    await isAsServer()
    const { staff } = await shift.read('cache-only')
    const leaving = staff.slice(0, 2).map(([id]) => ({ ...one!, id: id! }))
    expect(await shift.remove(...leaving)).toBe(true)
    await isAsServer()
  },
)

test('what the server refuses changes nothing on the device', async () => {
  const shift = await openShift('Traffic controller')
  const before = await shift.read('cache-only')
  const worker = resource(101)
  platform.fail({ operation: 'allocateResources', errors: ['No'], times: 1 })
  expect(await shift.add(shift.stagedRow({ worker }))).toBe(false)
  expect(await shift.remove({ id: '1', worker })).toBe(false)
  expect(await shift.read('cache-only')).toEqual(before)
})

test('a planner who waits hears that a shift is staffed, though each answer is lost', async () => {
  app.waitForAnswers()
  const shift = await openShift('Traffic controller')
  const worker = resource(101)
  const lose = (operation: string) => platform.fail({ operation, noAnswer: 'lost', times: 1 })
  lose('allocateResources')
  expect(await shift.add(shift.stagedRow({ worker }))).toBe(true)
  const there = await shift.read('network-only')
  expect(await shift.read('cache-only')).toEqual(there)
  expect(there.staff).toHaveLength(1)
  lose('deleteMultipleAllocations')
  expect(await shift.remove({ id: there.staff[0]![0]!, worker })).toBe(true)
  expect([(await shift.read('cache-only')).staff, (await shift.read('network-only')).staff]).toEqual([[], []])
})

test('a planner sees whom another one has put on the shift meanwhile before they add somebody', async () => {
  const shift = await openShift('Plant operator')
  const seen = await shift.read('cache-only')
  expect(await shift.add(shift.stagedRow({ asset: resource(201) }))).toBe(true)
  const additions = [shift.stagedRow({ worker: resource(101) })]
  const save = async ({ staff }: typeof seen) =>
    (await shift.save({ shown: staff.map(([id]) => ({ id: id! })), additions })).success
  expect(await save(seen)).toBe(false)
  const now = await shift.read('cache-only')
  expect(now.staff).toHaveLength(seen.staff.length + 1)
  expect(await save(now)).toBe(true)
  expect((await shift.read('network-only')).staff).toHaveLength(now.staff.length + 1)
})
