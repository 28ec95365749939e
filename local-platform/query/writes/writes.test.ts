// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { getNamedType, type GraphQLObjectType } from 'graphql'
import { startPlatform, type RunningPlatform } from '../../index'
import type { Work } from '../../world'
import { orderOfShift } from '../../world/orders'
import { writeSchema } from '../schema'

/**
 * Both are filled by the hooks below, so `work` is still undefined while the test table is being
 * built.
 */
let platform: RunningPlatform
let work: Work

beforeAll(async () => {
  // With port 0 the operating system picks a free port, so requests must take their address from
  // `platform`.
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
// `work` is read again after each reset, so that every test looks at the world the platform holds
// from then on.
beforeEach(() => {
  platform.reset()
  work = platform.world.of('ridgeline')
})

/**
 * User ids within the tenant "ridgeline". `write` signs in as MIA unless told otherwise; MIA is
 * refused `Orders.create` in the last test, so its row in the table passes SAM.
 */
const [MIA, SAM] = [11, 12]

/** The arguments' types are those of the schema. */
async function write(field: string, argument: string, selection: string, value: unknown, userId = MIA) {
  // "Users.updateOwnPassword" names a field of the mutation type and a field of the object type
  // behind it, and so the query nests the two.
  const [group, name] = field.split('.')
  const members = getNamedType(writeSchema.getMutationType()!.getFields()[group!]!.type) as GraphQLObjectType
  // Put into the query text, `type` prints as GraphQL writes it, with any list brackets and
  // exclamation marks, so the variable is declared just as the schema wants it. A misspelt field
  // or argument throws here, before a request is sent.
  const { type } = members.getFields()[name!]!.args.find((one) => one.name === argument)!
  // This mutation gets an id beside the argument under test. It is written into the query because
  // only one variable is declared.
  const others = name === 'emailAttachment' ? 'id: 1, ' : ''
  const query = `mutation run($value: ${type}) { ${group} { ${name}(${others}${argument}: $value) { ${selection} } } }`
  const answer = await fetch(`${platform.serviceAddress('aus', 'query')}/mutation`, {
    method: 'POST',
    headers: {
      Authorization: `Bearer ${await platform.tokenOf('ridgeline', userId)}`,
      'Timezone-Offset': '-600',
    },
    body: JSON.stringify([{ query, variables: { value } }]),
  })
  // One operation was sent as a batch, so one answer comes back in an array. Errors are returned,
  // not thrown, so that tests can expect them; a null `data` or group leaves `result` undefined.
  const [{ data, errors }] = await answer.json()
  return { errors, result: data?.[group]?.[name] }
}

/**
 * A function, because `work` has no value until `beforeEach` has run.
 */
const order = () => work.orders.all()[0]
const email = { recipients: ['a@example.com'], subject: 'S', body: 'B', from: 'me@example.com' }

// The values are functions for the same reason: the table is built when the file loads, and a row
// that read the world at once would fail. A row without a fifth entry is sent as MIA.
test.each<[string, string, string, () => unknown, number?]>([
  [
    'Users.registerUserDevice',
    'input',
    'userDeviceId: user_device_id',
    () => ({ device_id: 'd1', service: 'FCM' }),
  ],
  [
    'Users.updateUserDevice',
    'input',
    'userDeviceId: user_device_id',
    () => ({ device_id: 'd2', old_device_id: null }),
  ],
  ['Users.deregisterUserDevice', 'input', 'userDeviceId: user_device_id', () => ({ device_id: 'd1' })],
  ['Users.updateOwnPassword', 'password', 'id', () => 'longenough'],
  ['Dockets.createSignedUrl', 'filename', 'url path', () => 'a.jpg'],
  ['JournalEntries.createJournalSignedUrl', 'filename', 'url path', () => 'a.jpg'],
  [
    'JournalEntries.createOrderJournal',
    'journal',
    'id customer_id date_added actioned_by username comment attachment module_name show_in_groundtally_app',
    () => ({
      comment: 'Gate is open',
      attachment: null,
      identifier: order().id,
      show_in_groundtally_app: true,
    }),
  ],
  ['Documents.emailAttachment', 'email', 'emailSent', () => email],
  [
    'DigitalDockets.email',
    'emails',
    'success',
    () => ({ id: work.digitalDockets.all()[0]!.id, emails: email.recipients }),
  ],
  ['Dockets.create', 'docket', 'id', () => ({ number: '12', image: { data: 'AAAA', filename: 'a.jpg' } })],
  [
    'DigitalDockets.create',
    'docket',
    'id',
    () => ({
      docket_template: work.docketTemplates.all()[0],
      client: { id: 301, label: 'Client' },
      order: { id: order().id },
      result_data: [],
      signature_image: 'data:image/png;base64,AAAA',
    }),
  ],
  ['DigitalDockets.preview', 'docket', 'document_path', () => ({ template: work.docketTemplates.all()[0] })],
  [
    'Orders.create',
    'order',
    'id',
    () => ({
      client: { id: order().clientId },
      start_date: '2030-01-01',
      end_date: '2030-02-01',
      description: 'New',
    }),
    SAM,
  ],
  [
    'LeaveRequests.create',
    'leave_request',
    'id',
    () => ({
      start_datetime: '2030-01-01T00:00:00',
      end_datetime: '2030-01-02T23:59:59',
      leave_type: { id: work.leaveTypes.all()[0].id },
    }),
  ],
])('%s is carried out', async (field, argument, selection, value, userId) => {
  // `value()` is called only here, after the reset, so the ids it picks come from the world that
  // this request meets.
  const { result, errors } = await write(field, argument, selection, value(), userId)
  expect(errors).toBeUndefined()
  expect(result).toBeTruthy()
})

test('a chargeable item keeps what an update leaves out and loses what it empties', async () => {
  const item = {
    material: { id: work.materials.all()[0].id },
    order: { id: order().id },
    quantity: 3,
    rate: 10,
    comments: 'Left at gate 2',
    supplier: { id: work.suppliers.all()[0].id },
    dockets: [{ number: '77', image: { data: 'AAAA', filename: 'a.jpg' } }],
  }
  const { result } = await write('MaterialTransactions.create', 'materialTransaction', 'id', item)
  // Taken before the update, which sends no dockets, to compare with afterwards.
  const { capturedDocketIds } = work.materialTransactions.need(result.id)
  // An absent key and a null mean different things: `comments` and `dockets` are absent and must
  // stay, while `supplier` is null and must be cleared. The quantity goes from 3 to 4.
  await write('MaterialTransactions.update', 'materialTransaction', 'id', {
    id: result.id,
    quantity: 4,
    supplier: null,
  })
  expect(work.materialTransactions.need(result.id)).toMatchObject({
    quantity: 4,
    comments: 'Left at gate 2',
    supplierId: null,
    capturedDocketIds,
  })
})

test('who may not is refused', async () => {
  // The orders MIA works on, reached from allocation to shift to order.
  const own = work.allocations
    .where(({ userId }) => userId === MIA)
    .map(({ shiftId }) => orderOfShift(work, work.shifts.need(shiftId)).id)
  // If MIA were on every order, the destructuring would throw and the test would fail here instead
  // of checking nothing.
  const { id: orderId } = work.orders.find(({ id }) => !own.includes(id))!
  // Moves an existing item to that order, so that the deletion below concerns an order MIA has no
  // shift on.
  const foreign = work.materialTransactions.change(work.materialTransactions.all()[0].id, { orderId })
  const refusals = await Promise.all([
    write('Orders.create', 'order', 'id', { client: { id: order().clientId } }),
    write('Users.update', 'user', 'id', { id: String(SAM), first_name: 'X' }),
    write('MaterialTransactions.delete', 'id', 'id', foreign.id),
    write('Documents.emailAttachment', 'email', 'emailSent', { recipients: [] }),
  ])
  // `Promise.all` keeps the order of the calls, whichever ends first, so the messages line up. A
  // write that went through has no `errors`, and reading its first one would fail the test.
  expect(refusals.map(({ errors }) => errors[0].message)).toEqual([
    'You may not create orders',
    'You can change only your own record',
    `Order ${orderId} is not yours`,
    'Nobody to send it to',
  ])
})
