// @vitest-environment node
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { startPlatform, type RunningPlatform } from '../index'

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

const person = '{ id full_name }'
const named = '{ id name }'
const point = '{ latitude longitude }'
const task = `{ id ${`task ${named}`} description start_time end_time shift_index order_task_shift dates { date quantity } dates_allocated { date allocated_count } }`
const material = `{ id quantity rate is_reconcile comments created_time modified_time additional_answers additional_questions
  order { id is_active location location2 job_number purchase_order_number description start_date end_date }
  asset { id name registration_number external_id } supplier { id name abn } dockets { id number image comments docket_date }
  material { id name rate } order_task { task ${named} description } created_by ${person} modified_by ${person} activity ${named} }`
const docket = `{ id client ${named} project ${named} created_by ${person} created_time result_data signature_name signature_image
  docket_template { id title description display_meta merge_template { id } require_client } order { id } supervisor { id name full_name } }`
const formResult = `{ id asset { id label: name description } client { id label: name } worker { id label: full_name }
  created_by ${person} form { id title display_meta default_status { color id label } merge_template { id } results_editable is_shareable }
  result_data status { id name font_color color label } created_time modified_time modified_by ${person} submitted_time
  order_resource_date_id allocation { order_task { id task ${named} description } } version past_versions { id version created_by ${person} created_time }
  is_locked in_progress lock { id lockedBy: locked_by { id full_name type { id label } } lockedTime: locked_time expiredTime: expired_time } }`
const timesheet = `{ id user ${person} order { id job_number } task ${named} client ${named} project ${named} assets ${named}
  location total_time submitted_date comments break_time start_time end_time signature signature_name is_approved
  timesheet_activities { id activity { id name rule } start_time end_time } allowances ${named} docket { id number image comments }
  digital_dockets ${docket} }`
const allocation = `{ id date check_in_time check_out_time signature comments modified_time start_time end_time start_datetime end_datetime
  check_in_geolocation ${point} check_out_geolocation ${point}
  my_form_results { id created_by ${person} order_resource_id order_resource_date_id form { id title } in_progress }
  user { id full_name first_name last_name contact_number email user_pic @resize(width: 64, height: 64) } status ${named} allocation_status { name }
  order { id digital_dockets { id created_by { id name: full_name } docket_template { id title } } location location2 job_number purchase_order_number comments description
    geolocation ${point} geolocation2 ${point}
    project { id name address { full_address } address_geolocation ${point} geofences { id boundary ${point} } geo_markers { id label geolocation ${point} } supervisors { id } }
    client { id name digital_docket_templates { id title } } contacts { first_name last_name office_phone email mobile } attachments { id attachment_url name size created_time } }
  order_task { id task { id name is_supervisor digital_docket_templates { id title } } forms { id title description require_for_timesheets has_results is_shareable } order { id } description dates { date quantity } start_time end_time order_task_shift }
  my_assets { asset_attachments asset { id name description } allocation { user { full_name } } }
  timesheet { id is_approved start_datetime end_datetime modified_by ${person} created_by ${person} total_time break_time allowances ${named} }
  my_team { id user ${person} } all_assets { asset ${named} allocation { id user ${person} order_task { task ${named} } } } }`
const worker = `{ id full_name username employee_id date_of_birth email contact_number emergency_contact { name contact_number } tags { id name color }
  address { full_address suburb state postcode } employment_type ${named} usi user_pic unavailability { monday sunday } }`
const held = (kind: string) =>
  `{ id created_time expiry_time attachment description status issue_date is_active type: ${kind} { id name expiry_required issue_required } }`
const order = `{ id status ${named} hire_type { label id } client ${named} project { id name project_structure ${named} hasWorkItemCodes: has_work_item_codes address_geolocation ${point} }
  supplier ${named} location geolocation ${point} start_date end_date owner { full_name } description job_number comments contacts { first_name } order_tasks ${task} attachments { id } }`
const diary = `{ id client ${named} order { id description contacts { id first_name email } } site_diary_date weather client_signature client_signature_name total_time submitted_at
  createdTime: created_time createdBy: created_by ${person} signature signature_name
  timesheets { id allocation { id asset { id name profile_image } order_task ${task} } activities { id start_datetime end_datetime activity { id name timeModifier: time_modifier } }
    break_time end_datetime is_approved signature_image signature signature_name start_datetime user { id full_name user_pic } work_items { id } total_time }
  material_transactions ${material} notes { id description attachment } additional_questions additional_answers weather_data { measured_at temperature rain snow } }`

test.each([
  ['Activities', '{ id name rule }'],
  ['ProjectActivities', '{ id project { id } activity { id name rule } }'],
  ['Allowances', named],
  ['Allocations', allocation],
  ['TeamAllocations', allocation, SAM],
  ['SupervisorAllocations', allocation, SAM],
  [
    'Forms',
    '{ id title description display_meta default_status { id } merge_template { id is_pdf_export } require_for_timesheets }',
  ],
  ['FormResults', formResult],
  [
    'DigitalDocketTemplates',
    '{ id title display_meta user_tags_permission { id } require_client sort_order has_digital_dockets created_by { id } }',
  ],
  ['Timesheets', timesheet],
  ['SupervisorTimesheets', timesheet, SAM],
  ['Orders', order, SAM],
  ['SupervisorOrders', order, SAM],
  ['OrderStatuses', named],
  ['OrderTasks', '{ id order { id } task { id name is_asset_required assets { id name } } description }'],
  ['Projects', `{ id address { full_address geolocation ${point} suburb state postcode } }`],
  ['ProjectDocuments', '{ id attachment document { name type { label } } }'],
  [
    'Assets',
    '{ id name description registration_number tags { id } properties { year make model serial_number number_reading } suppliers { id name } profile_image }',
  ],
  [
    'AssetDocuments',
    '{ id document { id name attachment type { type id } } file_attachment expiry_date status asset { id number_reading } }',
  ],
  ['Materials', '{ id name rate }'],
  ['MaterialTransactions', material],
  ['Suppliers', '{ id name abn email office_phone mobile comments external_id is_active modified_time }'],
  [
    'Contacts',
    '{ id first_name last_name company job_title email office_phone mobile address_1 address_2 suburb state }',
  ],
  ['Documents', '{ id name tags { id } type { id type label description } attachment }'],
  [
    'JournalEntries',
    '{ id dateAdded: date_added actionedBy: actioned_by comment identifier moduleName: module_name attachment }',
  ],
  ['Crew', worker],
  ['Profile', worker],
  ['MyCompetencies', held('competency')],
  ['TeamInductions', held('induction'), SAM],
  ['LeaveTypes', '{ id type label }'],
  ['LeaveRequests', '{ id start_datetime end_datetime leave_type { id type label } }'],
  ['SiteDiaries', diary, SAM],
  ['Settings', '{ id name label description value type is_readonly is_autoload is_user_editable }'],
  ['Tags', '{ id name type description color }'],
] as [string, string, number?][])('%s gives what the screens read', async (name, selection, userId = MIA) => {
  const { data, errors } = await ask(`query list { ${name} ${selection} }`, {}, userId)
  expect(errors).toBeUndefined()
  expect(data[name].length).toBeGreaterThan(0)
})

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
    { errors: [{ message: 'Cannot query field "Nothing" at Nothing.' }] },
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
    'mutation createLock($input: I) { FormResults { createLock(input: $input) { locked_by expired_time } } }'
  const unlock = 'mutation unlock($input: I) { FormResults { unlock(input: $input) { id } } }'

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
      'mutation v($input: I) { FormResults { addNewVersion(input: $input) { form_result_id } } }',
      { input },
      SAM,
    )
    const { data } = await ask(`query get($id: Int) { FormResults(id: $id) ${formResult} }`, { id })
    expect(data.FormResults[0]).toMatchObject({
      version: 2,
      client: { id: client.id, label: client.name },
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
    start_datetime: '2020-01-06T07:00',
    end_datetime: '2020-01-06T15:00',
    break_time: 30,
  }
  const input = {
    order: order.id,
    site_diary_date: '2020-01-06',
    signature: { data: 'data:image/png;base64,AAAA' },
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
    `query get($id: Int!) { SiteDiaries(id: $id) ${diary} }`,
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
