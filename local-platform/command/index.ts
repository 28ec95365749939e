import { readJson, Refusal, type Answer, type Call, type Service } from '../http'
import type { Platform } from '../platform'
import { Asked } from '../query/asked'
import { saveFormResult, type FormResultInput } from '../query/writes/formResults'
import {
  approveTimesheet,
  createTimesheet,
  updateTimesheet,
  type TimesheetInput,
} from '../query/writes/timesheets'
import { checkIn, checkOut, confirmAllocation, declineAllocation } from '../world/allocations'
import type { Coordinates } from '../world'

interface Check {
  check_in_time?: string
  check_in_geolocation?: Coordinates | null
  check_out_time?: string
  check_out_geolocation?: Coordinates | null
}

type Command = (asked: Asked, input: never, id: number) => unknown

const items =
  <Item>(carryOut: (asked: Asked, item: Item) => { id: number }) =>
  (asked: Asked, input: { items?: Item[] }) => {
    if (!Array.isArray(input.items)) throw new Refusal(400, 'A list of items is expected')
    return input.items.map((item) => ({ id: carryOut(asked, item).id }))
  }

/** By method and path; ":id" is a number. */
const commands: Record<string, Command> = {
  'POST /allocations/confirm': items<{ id: number }>(({ work, user }, { id }) =>
    confirmAllocation(work, user, Number(id)),
  ),
  'POST /allocations/decline': items<{ id: number }>(({ work, user }, { id }) =>
    declineAllocation(work, user, Number(id)),
  ),
  'POST /allocations/:id/checkin': (asked, input: Check, id) => {
    const allocation = checkIn(asked.work, asked.user, id, {
      at: asked.time(input.check_in_time ?? ''),
      timeZone: asked.work.timeZone,
      coordinates: input.check_in_geolocation ?? null,
    })
    return { id: allocation.id }
  },
  'POST /allocations/:id/checkout': (asked, input: Check & TimesheetInput, id) => {
    const { work, user } = asked
    if (work.allocations.need(id).checkOut)
      throw new Refusal(409, 'You have already checked out of this allocation')
    const at = asked.time(input.check_out_time ?? '')
    const { checkIn: started } = checkOut(work, user, id, {
      at,
      timeZone: work.timeZone,
      coordinates: input.check_out_geolocation ?? null,
    })
    const activity = work.activities.find(({ isSystem, name }) => isSystem && name !== 'Break')!
    const { id: timesheetId } = createTimesheet(asked, {
      ...input,
      submitted_date: started!.at,
      allocation: { id },
      activities: [{ activity, start_time: started!.at, end_time: at }],
    })
    return { id, timesheet: { id: timesheetId } }
  },

  'POST /timesheets': items(createTimesheet),
  'PUT /timesheets': items(updateTimesheet),
  'POST /timesheets/approve': items<{ id: number }>((asked, { id }) => approveTimesheet(asked, Number(id))),

  'POST /form-results': (asked, input: FormResultInput) => ({
    data: { id: saveFormResult(asked, input).id },
  }),
  'PUT /form-results/:id': (asked, input: FormResultInput, id) => ({
    data: { id: saveFormResult(asked, { ...input, id }).id },
  }),
  'POST /form-results/:id/email': (asked, { to, subject, message }: Record<string, string>, id) => {
    asked.work.formResults.need(id)
    if (!asked.mail(to, subject ?? '', message ?? '')) throw new Refusal(400, 'Nobody to send it to')
    return { success: true }
  },
}

/** The older REST API for writes. One command is carried out as a whole or not at all. */
export function commandApi(platform: Platform): Service {
  return async (call): Promise<Answer | undefined> => {
    const path = call.path.replace(/^\/v1(?=\/)/, '')
    const command = commands[`${call.method} ${path.replace(/\/\d+(?=\/|$)/, '/:id')}`]
    if (!command) return undefined
    const asked = new Asked(platform, await platform.authenticate(call), call)
    const id = Number(/\/(\d+)(?=\/|$)/.exec(path)?.[1])
    return { body: asked.work.together(() => command(asked, readBodyOf(call), id)) }
  }
}

/** Ids are numbers, those of the records and those that they name. */
function needNumbers(record: object): void {
  for (const [name, value] of Object.entries(record)) {
    if (name === 'id' && typeof value === 'string')
      throw new Refusal(400, `The id "${value}" is not a number`)
    if (value && typeof value === 'object' && name !== 'result_data') needNumbers(value)
  }
}

function readBodyOf(call: Call) {
  const body = readJson(call)
  needNumbers(body)
  return body as never
}
