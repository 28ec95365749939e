/*
 * Selects what site diaries are made from and what they become: a day's allocations for the
 * supervisor, diaries in a list, the weather, and a diary as handed in. The shapes plannedTask and
 * workedTimes appear both in the allocations and in the submitted diary, so the same code can read
 * a worker's times before and after handing in. The list asks for much less of each timesheet, and
 * the weather is a selection of its own. Many keys carry an alias, and the row has only the name
 * before the colon.
 */
import { flag, fragment, json, number, orNull, text, type RowOf } from '../fragment'
import { maybeNumber, maybeText, named, person, place } from './parts'

/**
 * The row has this under profile_image, already scaled to 64 by 64. It is for showing only; the
 * picture's full size is not asked for here.
 */
const pictured = { ...named, 'profile_image @resize(width: 64, height: 64)': maybeText }

/** The role of an order that people are allocated to, as the order-based diary knows it. */
const plannedTask = {
  id: number,
  start_time: maybeText,
  end_time: maybeText,
  dates: [{ date: text, quantity: number }],
  description: maybeText,
  task: { ...named, is_asset_required: flag },
  order_task_shift: maybeNumber,
} as const

/** What a supervisor takes over of a worker's own timesheet. */
const workedTimes = {
  id: number,
  is_approved: flag,
  start_datetime: text,
  end_datetime: text,
  break_time: maybeText,
  created_by: orNull(person),
  modified_by: orNull(person),
  activities: [
    {
      id: number,
      start_datetime: text,
      end_datetime: text,
      activity: { ...named, 'timeModifier: time_modifier': number },
    },
  ],
  allowances: [named],
  assets: [pictured],
} as const

/** One worker's place in an order on a day, with what they have written of it. */
export const supervisorAllocationFragment = fragment('supervisorAllocationFragment', 'Allocation', {
  id: number,
  date: text,
  start_datetime: text,
  end_datetime: text,
  user: {
    ...person,
    first_name: maybeText,
    last_name: maybeText,
    'user_pic @resize(width: 64, height: 64)': maybeText,
  },
  order_task: plannedTask,
  timesheet: orNull(workedTimes),
  asset: orNull(pictured),
})
/**
 * The timesheet is null where the allocation has none, so its times cannot be taken for granted;
 * the allocation's own start and end are not nullable. The asset here is the allocation's, while
 * timesheet.assets lists those of the timesheet, and the two need not agree.
 */
export interface SupervisorAllocation extends RowOf<typeof supervisorAllocationFragment> {}
/**
 * Looked up in the row type so that it stays what the selection really gives, including fields
 * added to plannedTask later.
 */
export type PlannedTask = SupervisorAllocation['order_task']

/** A diary in the list of a day. */
export const siteDiaryList = fragment('siteDiaryList', 'SiteDiary', {
  id: number,
  client: orNull(named),
  project: orNull({ ...named, 'hasWorkItemCodes: has_work_item_codes': flag }),
  order: { id: number, description: maybeText, start_date: maybeText, end_date: maybeText },
  total_time: maybeText,
  site_diary_date: text,
  weather: maybeText,
  client_signature: maybeText,
  client_signature_name: maybeText,
  timesheets: [
    {
      id: number,
      user: person,
      start_datetime: text,
      end_datetime: text,
      break_time: maybeText,
      total_time: maybeText,
      created_by: orNull(person),
      modified_by: orNull(person),
    },
  ],
  submitted_at: maybeText,
})
/**
 * Its timesheets have times and people but no activities, allowances or assets, so an entry of the
 * list cannot stand in for a SubmittedSiteDiary. Lengths such as total_time are text: a 90 from
 * the server becomes '90', so adding two of them would join them and not sum them.
 */
export interface ListedSiteDiary extends RowOf<typeof siteDiaryList> {}

/** What was measured when the diary was signed. */
export const siteDiaryWeather = fragment('siteDiaryWeather', 'SiteDiary', {
  'weatherData: weather_data': [
    {
      coordinates: orNull(place),
      location: maybeText,
      timezone: maybeText,
      'measuredAt: measured_at': text,
      description: maybeText,
      temperature: number,
      rain: number,
      snow: number,
    },
  ],
})

/**
 * Always has a label, while its code may be null. A timesheet's work item must have one of these,
 * but a material transaction's may be null.
 */
const workItemCode = { id: number, code: maybeText, label: text }

/** An order-based diary as it was handed in. Pictures that are sent back come whole: their address names what is stored. */
export const submittedSiteDiary = fragment('submittedSiteDiary', 'SiteDiary', {
  id: number,
  client: orNull(named),
  project: orNull({ ...named, 'hasWorkItemCodes: has_work_item_codes': flag }),
  order: {
    id: number,
    description: maybeText,
    geolocation: orNull(place),
    project: orNull({ id: number, address_geolocation: orNull(place) }),
    contacts: [{ id: number, first_name: maybeText, last_name: maybeText, email: maybeText }],
  },
  site_diary_date: text,
  weather: maybeText,
  client_signature_name: maybeText,
  client_signature: maybeText,
  'createdTime: created_time': maybeText,
  total_time: maybeText,
  'createdBy: created_by': orNull({ id: number, 'fullName: full_name': text }),
  timesheets: [
    {
      ...workedTimes,
      allocation: orNull({ id: number, asset: orNull(pictured), order_task: plannedTask }),
      'signatureImage: signature_image': maybeText,
      signature: maybeText,
      'signatureName: signature_name': maybeText,
      user: { ...person, 'user_pic @resize(width: 64, height: 64)': maybeText },
      task: named,
      total_time: maybeText,
      'workItemCodes: work_items': [
        { 'startTime: start_time': text, 'endTime: end_time': text, 'workItemCode: work_item': workItemCode },
      ],
    },
  ],
  'materialTransactions: material_transactions': [
    {
      id: number,
      quantity: number,
      rate: maybeNumber,
      material: named,
      'workItemCode: work_item': orNull(workItemCode),
      asset: orNull(named),
      supplier: orNull(named),
      dockets: [{ image: maybeText, number: maybeText, 'date: docket_date': maybeText }],
      comments: maybeText,
      'additionalQuestions: additional_questions': json<{ fields?: object[] } | null>(),
      'additionalAnswers: additional_answers': json<object[] | null>(),
    },
  ],
  notes: [{ id: number, description: maybeText, attachment: maybeText }],
  'additionalQuestions: additional_questions': json<{ fields: object[] } | null>(),
  'additionalAnswers: additional_answers': json<object[] | null>(),
})
/**
 * Each timesheet is workedTimes with its allocation, signature and work items added. The
 * allocation may be null, so the planned task and asset have to be read through a check, whereas
 * task is there on the timesheet itself. The diary's additionalQuestions have fields whenever they
 * are not null, but those of a material transaction may lack them. Questions and answers pass
 * through rowsOf unchanged, so numbers inside them that came as text remain text. The user's
 * picture is scaled down and is for showing only.
 */
export interface SubmittedSiteDiary extends RowOf<typeof submittedSiteDiary> {}
