/*
 * Prepares a new docket for a shift and its chosen crew. crewDocket fetches the template, the
 * allocation and, if needed, the team; docketForCrew picks what the template asks for; workerRow
 * then fills one row of the workers question per person. The template decides throughout: an
 * answer without a matching field in it is left out.
 */
import { getAllocationMyTeam, getAllocationSubjects, getDigitalDocketTemplate } from '#/data/queryapi/reads'
import type { CrewAllocation, DigitalDocketTemplate, LegacyAllocation } from '#/data/queryapi/records'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import type { EditedDocket } from '../records/EditedDocket'
import { workersQuestion } from '../workersQuestion'

/**
 * The fields that a row needs and that both kinds of allocation have, so the shift's own worker
 * and the others go through the same workerRow.
 */
type WorkerAllocation = Pick<
  LegacyAllocation | CrewAllocation['my_team'][number],
  'id' | 'start_datetime' | 'end_datetime' | 'order_task' | 'my_assets' | 'user'
>

interface Choice {
  id: number
  label: string
}

/**
 * Without a choice this still gives an answer, with label and value undefined, so the field gets
 * its entry in the row.
 */
const chosen = (choice: Choice | undefined) => ({
  '$type:dropahead': 1 as const,
  type: 'dropahead',
  label: choice?.label,
  value: choice?.id,
})

/**
 * Takes the first asset only. A name "Truck" with the description "Red" reads "Truck - Red"; with
 * no description it is just "Truck", without a dash.
 */
function assetOf({ my_assets }: WorkerAllocation): Choice | undefined {
  const asset = my_assets?.[0]?.asset
  return asset && { id: asset.id, label: [asset.name, asset.description].filter(Boolean).join(' - ') }
}

/** A row of the docket's workers, as far as the template asks for it. */
function workerRow(
  template: DigitalDocketTemplate,
  row: FieldMetadata,
  allocation: WorkerAllocation,
): ResultDataEntry {
  const { require_task, require_worker_asset, require_worker_break_time } = template
  const { user, order_task, start_datetime: value1, end_datetime: value2 } = allocation
  // A template that asks for break time has its times in a field of type "shift", others in a
  // "datetimespan". The name is used for finding the field and for marking the answer, so both
  // must agree.
  const timeType = require_worker_break_time ? 'shift' : 'datetimespan'
  // An entry that the template doesn't require turns falsy here and is dropped below.
  const answers: [type: string, answer: object | false | null | undefined][] = [
    ['worker', chosen(user ? { id: user.id, label: user.full_name } : undefined)],
    ['task', require_task && chosen({ id: order_task.task.id, label: order_task.task.name })],
    ['asset', require_worker_asset && chosen(assetOf(allocation))],
    [timeType, { [`$type:${timeType}`]: 1, type: timeType, value1, value2 }],
  ]
  // Types become field ids here. An answer needs a field of its type in the row, and the first
  // such field gets it.
  const results = answers.flatMap(([type, answer]) => {
    const field = row.fields?.find((one) => one.type === type)
    return field && answer ? [{ field_id: field.id, ...answer }] : []
  })
  return { field_id: row.id, '$type:fieldgroup': 1, type: 'fieldgroup', results } as ResultDataEntry
}

const labelled = ({ id, name }: { id: number; name: string }) => ({ id, label: name })

interface Crew {
  allocation: LegacyAllocation
  /** The others of the order on that day, of whom some were chosen. */
  team: CrewAllocation['my_team']
  /**
   * Ids of allocations, not of users, as strings from the route.
   */
  crewIds: readonly string[]
}

/** The client, project and supervisor that the template asks for, and a row for each chosen worker. */
export function docketForCrew(
  template: DigitalDocketTemplate,
  { allocation, team, crewIds }: Crew,
): EditedDocket {
  const { order, order_task, user } = allocation
  // Client also gates the project below: without a required client the project stays out, even if
  // the template requires one. A client proves that there is an order, so order.project can be
  // read directly.
  const client = template.require_client && order?.client ? labelled(order.client) : undefined
  const workers = workersQuestion(template)
  // The shift's own allocation goes first in the rows, so its id is taken out here lest it appear
  // twice. Ids that the team doesn't hold are dropped: with allocation 7, crew 7, 9, 12 and a team
  // of just 9, the rows are 7 and 9.
  const others = crewIds
    .filter((id) => id !== String(allocation.id))
    .flatMap((id) => team.find((one) => String(one.id) === id) ?? [])
  // Undefined when the template has no workers question or the question has no row field;
  // result_data is then empty.
  const rows =
    workers?.field && [allocation, ...others].map((one) => workerRow(template, workers.field!, one))
  return {
    client,
    project: client && template.require_project && order.project ? labelled(order.project) : undefined,
    supervisor:
      template.require_supervisor && order_task?.task.is_supervisor && user
        ? { id: user.id, label: user.full_name }
        : undefined,
    order: order && { id: order.id },
    allocationId: allocation.id,
    result_data: rows ? [{ field_id: workers.id, '$type:array': 1, type: 'array', results: rows }] : [],
  }
}

/** What a docket of a shift begins with; nothing when the shift can't be had. */
export async function crewDocket(
  templateId: string,
  allocationId: string,
  crewIds: readonly string[],
): Promise<EditedDocket | undefined> {
  // The reads don't depend on one another, so they start together. With nobody chosen the team
  // isn't asked for, and an empty one takes its place.
  const [template, allocation, crew] = await Promise.all([
    getDigitalDocketTemplate(templateId),
    getAllocationSubjects(allocationId),
    crewIds.length > 0 ? getAllocationMyTeam(allocationId) : null,
  ])
  return template && allocation
    ? docketForCrew(template, { allocation, team: crew?.my_team ?? [], crewIds })
    : undefined
}
