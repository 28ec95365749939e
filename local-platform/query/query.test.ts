// @vitest-environment node
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { getNamedType, isLeafType, isObjectType, isRequiredArgument, type GraphQLType } from 'graphql'
import { startPlatform, type RunningPlatform } from '../index'
import { readSchema } from './schema'

let platform: RunningPlatform

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
beforeEach(() => platform.reset())

const [MIA, SAM, NOAH] = [11, 12, 13]

async function ask(query: string, variables: object = {}, userId = MIA, endpoint = 'personal') {
  const answer = await fetch(`${platform.serviceAddress('aus', 'query')}/${endpoint}`, {
    method: 'POST',
    headers: {
      Authorization: `Bearer ${await platform.tokenOf('ridgeline', userId)}`,
      'Timezone-Offset': '-600',
    },
    body: JSON.stringify([{ query, variables }]),
  })
  const [result] = await answer.json()
  return result
}
const write = (document: string, variables: object, userId = MIA) =>
  ask(document, variables, userId, 'mutation')

/** Every field of a record, and of those around it. */
function everything(type: GraphQLType, depth = 3): string {
  const record = getNamedType(type)
  if (!isObjectType(record)) return ''
  const fields = Object.values(record.getFields()).filter((field) => depth > 1 || isLeafType(field.type))
  return `{ __typename ${fields.map((field) => field.name + everything(field.type, depth - 1)).join(' ')} }`
}

const empty = ['AssetAttachments', 'AutocompleteContacts', 'OrderTaskWorkItems', 'ProjectWorkItems']
const isForSupervisors = /^(Supervisor|Team)|^SiteDiaries$/
const roots = Object.values(readSchema.getQueryType()!.getFields())
test.each(roots.filter(({ args }) => !args.some(isRequiredArgument) && args.length > 1))(
  '$name gives every field',
  async ({ name, type }) => {
    const { data, errors } = await ask(
      `query list { ${name} ${everything(type)} }`,
      {},
      isForSupervisors.test(name) ? SAM : MIA,
    )
    expect(errors).toBeUndefined()
    if (!empty.includes(name)) expect(data[name].length).toBeGreaterThan(0)
  },
)

test('answers a batch in its order, each with its own errors', async () => {
  const token = await platform.tokenOf('ridgeline', MIA)
  const answer = await fetch(`${platform.serviceAddress('aus', 'query')}/v5/standard?_=1`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: JSON.stringify([
      { query: 'query a { Profile { id } }' },
      { query: 'query b { Nothing { id } }' },
      { query: 'query c { Settings(exact: { name: "mobile_offline" }) { value } }' },
    ]),
  })
  expect(await answer.json()).toEqual([
    { data: { Profile: [{ id: MIA }] } },
    { errors: [{ message: 'Cannot query field "Nothing" on type "Query".' }] },
    { data: { Settings: [{ value: '1' }] } },
  ])
  const foreign = await fetch(`${platform.serviceAddress('us', 'query')}/standard`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: '[]',
  })
  expect(foreign.status).toBe(401)
})

test('conditions name what lies inside a record', async () => {
  const { data } = await ask(
    'query list($exact: Order_Exact, $fuzzy: Order_Fuzzy) { Orders(exact: $exact, fuzzy: $fuzzy) { client { id name } } }',
    { fuzzy: { client_name: 'a' }, exact: { status_id: 6 } },
    SAM,
  )
  expect(data.Orders.every(({ client }: any) => /a/i.test(client.name))).toBe(true)
  const unknown = await ask('query list { Orders(exact: { colour: "red" }) { id } }')
  expect(unknown.errors[0].message).toBe('This list has no condition "colour"')
})

describe('a form that two people fill in', () => {
  const lock =
    'mutation createLock($input: FormResultLockCreateInput) { FormResults { createLock(input: $input) { locked_by expired_time } } }'
  const unlock =
    'mutation unlock($input: FormResultLockDeleteInput) { FormResults { unlock(input: $input) { id } } }'

  async function newResult() {
    const work = platform.world.of('ridgeline')
    const [order] = work.orders.all()
    const now = work.stamp()
    return work.formResults.add({
      formId: work.forms.all()[1].id,
      allocationId: null,
      orderId: order.id,
      answers: [{ field_id: 1, '$type:file': true, filepaths: ['demo/plan.pdf'] }],
      inProgress: true,
      createdAt: now,
      createdBy: MIA,
      modifiedAt: now,
      modifiedBy: MIA,
      submittedAt: null,
      pastVersions: [],
      lock: null,
    })
  }

  test('is locked for one at a time', async () => {
    const input = { id: (await newResult()).id }
    const { data } = await write(lock, { input })
    expect(data.FormResults.createLock.locked_by).toBe(MIA)
    const refused = await write(lock, { input }, NOAH)
    expect(refused.errors[0].message).toBe('Mia Torres is editing this form')
    await write(unlock, { input })
    expect((await write(lock, { input }, NOAH)).data.FormResults.createLock.locked_by).toBe(NOAH)
  })

  test('keeps who wrote the version before', async () => {
    const { id } = await newResult()
    const client = platform.world.of('ridgeline').clients.all()[0]
    const input = { form_result: id, client: client.id, result_data: [{ field_id: 1, value: 'New' }] }
    await write(
      'mutation v($input: FormResultNewVersionInput!) { FormResults { addNewVersion(input: $input) { form_result_id } } }',
      { input },
      SAM,
    )
    const { data } = await ask(
      `query get($id: Int) { FormResults(id: $id) ${everything(readSchema.getType('FormResult')!)} }`,
      { id },
    )
    expect(data.FormResults[0]).toMatchObject({
      version: 2,
      client: { id: client.id, name: client.name },
      modified_by: { id: SAM },
      past_versions: [{ created_by: { id: MIA } }],
      result_data: input.result_data,
    })
  })

  test('shows its files at addresses that can be read', async () => {
    const { id } = await newResult()
    const { data } = await ask('query get($id: Int) { FormResults(id: $id) { result_data } }', { id })
    const [address] = data.FormResults[0].result_data[0].attachments
    expect((await fetch(address)).headers.get('content-type')).toBe('application/pdf')
  })
})

test('an older site diary is refused as a whole for overlapping times, and tells them', async () => {
  const work = platform.world.of('ridgeline')
  const taken = work.timesheets.find(
    ({ userId, entries }) =>
      userId === MIA && Boolean(entries[0]?.startAt && entries[0].endAt !== entries[0].startAt),
  )!
  const order = work.orders.need(taken.orderId)
  const [{ startAt, endAt }] = taken.entries
  const row = {
    user: NOAH,
    task: work.roles.all()[0].id,
    start_time: '07:00',
    start_datetime: '2020-01-06T07:00',
    end_time: '15:00',
    end_datetime: '2020-01-06T15:00',
    break_time: 30,
  }
  const input = {
    order: order.id,
    site_diary_date: '2020-01-06',
    signature: 'data:image/png;base64,AAAA',
    notes: [{ description: 'Dry' }],
    contact_emails: ['client@example.com'],
    timesheets: [row],
  }
  const document = `mutation addSiteDiary($site_diary: SiteDiaryCreate!) { SiteDiary { create(site_diary: $site_diary) {
    id overlappingActivities: overlapping_activities { id user { id } timesheet { id } } } } }`
  const clash = { ...row, user: MIA, start_datetime: startAt, end_datetime: endAt }
  const refused = await write(document, { site_diary: { ...input, timesheets: [row, clash] } }, SAM)
  expect(refused.errors).toHaveLength(1)
  expect(refused.data.SiteDiary.create.overlappingActivities[0]).toMatchObject({
    user: { id: MIA },
    timesheet: { id: taken.id },
  })

  const { data, errors } = await write(document, { site_diary: input }, SAM)
  expect(errors).toBeUndefined()
  const read = await ask(
    `query get($id: Int!) { SiteDiaries(id: $id) { site_diary_date total_time notes { description } } }`,
    { id: data.SiteDiary.create.id },
    SAM,
  )
  expect(read.data.SiteDiaries[0]).toMatchObject({
    site_diary_date: '2020-01-06',
    total_time: '7:30',
    notes: [{ description: 'Dry' }],
  })
  expect(platform.outbox.at(-1)!.to).toEqual(['client@example.com'])

  // A second new one is refused, and an update that tells no activities leaves those in the same times.
  expect((await write(document, { site_diary: { ...input, notes: [] } }, SAM)).errors).toHaveLength(1)
  const { id } = data.SiteDiary.create
  const [hours] = work.timesheets.where(({ siteDiaryId }) => siteDiaryId === id)
  const [whole, pause] = hours!.entries
  const noon = whole!.startAt!.replace('T07', 'T12')
  const entries = [{ ...whole!, endAt: noon }, { ...whole!, id: work.newId(), startAt: noon }, pause!]
  work.timesheets.change(hours!.id, { entries })
  const again = document.replace('SiteDiaryCreate', 'SiteDiaryUpdate').replace('create(', 'update(')
  const sign = (changes: object) =>
    write(again, { site_diary: { ...input, id, timesheets: [{ ...row, id: hours!.id, ...changes }] } }, SAM)
  expect((await sign({})).errors).toBeUndefined()
  expect(work.timesheets.need(hours!.id).entries).toEqual(entries)
  await sign({ end_datetime: '2020-01-06T16:00' })
  expect(work.timesheets.need(hours!.id).entries).toHaveLength(2)
})

test('a document that was uploaded can be named, another can’t', async () => {
  const signed = await write(
    'mutation a($filename: String!) { Users { createSignedUrl(filename: $filename) { url path } } }',
    { filename: 'me.png' },
  )
  const { url, path } = signed.data.Users.createSignedUrl
  const update = 'mutation b($user: UserUpdate!) { Users { update(user: $user) { id } } }'
  expect((await write(update, { user: { id: '11', user_pic: path } })).errors).toHaveLength(1)
  await fetch(url, { method: 'PUT', body: 'x' })
  await write(update, { user: { id: '11', user_pic: path, address: { suburb: 'Milton' } } })
  const { data } = await ask('query c { Profile { user_pic address { suburb full_address } } }')
  expect(data.Profile[0].address).toEqual({ suburb: 'Milton', full_address: '11 Wharf Street' })
  expect(await (await fetch(data.Profile[0].user_pic)).text()).toBe('x')
})
