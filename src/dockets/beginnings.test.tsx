import { describe, expect, it } from 'vitest'
import type {
  CrewAllocation,
  DigitalDocket,
  DigitalDocketTemplate,
  LegacyAllocation,
} from '#/data/queryapi/records'
import { type FieldMetadata, translateFromFormResult, ValidationService } from '#/forms-engine'
import { RouteStore } from '#/state/navigation/RouteStore'
import { withOneRowPerWorkerRule } from './editor/oneRowPerWorker'
import { copyOfDocket } from './screens/copyOfDocket'
import { docketForCrew } from './screens/crewDocket'

const template = (more: Partial<DigitalDocketTemplate> = {}) =>
  ({
    id: 651,
    display_meta: {
      fields: [
        {
          id: 1,
          type: 'array',
          field: {
            id: 5,
            type: 'fieldgroup',
            fields: [
              { id: 11, type: 'worker', parent_type: 'dropahead' },
              { id: 12, type: 'task', parent_type: 'dropahead' },
              { id: 13, type: 'asset', parent_type: 'dropahead' },
              { id: 14, type: more.require_worker_break_time ? 'shift' : 'datetimespan' },
            ],
          },
        },
      ],
    },
    ...more,
  }) as unknown as DigitalDocketTemplate

const worker = (id: number, name: string, assets: object[] = []) => ({
  id,
  user: { id: id * 10, full_name: name },
  start_datetime: '2027-03-01T07:00:00',
  end_datetime: '2027-03-01T15:00:00',
  order_task: { task: { id: 7, name: 'Digging', is_supervisor: true } },
  my_assets: assets,
})
const allocation = {
  ...worker(12, 'Mia Torres', [{ asset: { id: 3, name: 'Digger', description: '5 t' } }]),
  order: { id: 4, client: { id: 1, name: 'Kestrel' }, project: { id: 2, name: 'Bridge' } },
} as unknown as LegacyAllocation
const team = [worker(34, 'Noah Webb'), worker(56, 'Ann Lee')] as unknown as CrewAllocation['my_team']

const rowsOf = ({ result_data }: { result_data?: readonly object[] }) =>
  (translateFromFormResult({ result_data }).toJS() as { 1: Record<number, { value?: unknown }>[] })[1]

describe('a docket of a crew', () => {
  it('has a row for the worker and each chosen one, with what the template asks for', () => {
    const crew = { allocation, team, crewIds: ['12', '34', '99'] }
    expect(rowsOf(docketForCrew(template(), crew))).toMatchObject([
      { 11: { value: 120, label: 'Mia Torres' }, 14: { value1: '2027-03-01T07:00:00' } },
      { 11: { value: 340, label: 'Noah Webb' } },
    ])
    const all = template({ require_task: true, require_worker_asset: true, require_worker_break_time: true })
    const [mia, noah] = rowsOf(docketForCrew(all, crew))
    expect(mia).toMatchObject({ 12: { label: 'Digging' }, 13: { value: 3, label: 'Digger - 5 t' }, 14: {} })
    expect(noah![13]).toBeNull()
  })

  it.each([
    [
      { require_client: true, require_project: true },
      { client: { id: 1 }, project: { id: 2 } },
    ],
    [{ require_project: true }, { client: undefined, project: undefined }],
    [{ require_supervisor: true }, { supervisor: { id: 120, label: 'Mia Torres' } }],
  ])('begins with the records of the shift: %j', (asked, expected) => {
    expect(docketForCrew(template(asked), { allocation, team, crewIds: [] })).toMatchObject(expected)
  })

  it('refuses a worker who is there twice, in both rows', () => {
    const fields = withOneRowPerWorkerRule(template()).display_meta!.fields as FieldMetadata[]
    const validate = (...ids: string[]) => {
      const service = new ValidationService()
      let messages: unknown
      service.onValidate((found) => (messages = found.toJS()))
      const answers = translateFromFormResult(docketForCrew(template(), { allocation, team, crewIds: ids }))
      return [service.validate(fields, answers), messages]
    }
    expect(validate('34', '56')[0]).toBe(true)
    const refused = [expect.stringContaining('more than once')]
    expect(validate('34', '34')).toEqual([
      false,
      {
        1: {
          0: expect.anything(),
          1: expect.objectContaining({ 11: refused }),
          2: expect.objectContaining({ 11: refused }),
        },
      },
    ])
  })
})

it('leaves the copy of a docket unsigned, and with the shift that it was opened from', () => {
  const signature = { field_id: 3, '$type:signature': 1, attachment: 'data:image/png;base64,AAAA' }
  const row = { field_id: 5, '$type:fieldgroup': 1, results: [signature, { field_id: 4, value: 'x' }] }
  const docket = {
    id: 66001,
    client: { id: 1, name: 'Kestrel' },
    supervisor: { id: 9, name: 'Sam Okafor', full_name: 'Sam Okafor' },
    result_data: [signature, { field_id: 1, '$type:array': 1, results: [row] }],
    signature_image: 'data:image/png;base64,AAAA',
  } as unknown as DigitalDocket
  RouteStore.setNavigationStack([['/', '/allocation/12/docket/5/crew/7', '/digitaldocket/copy/66001']])
  const copy = copyOfDocket(docket)
  expect(copy).toMatchObject({
    client: { id: 1, label: 'Kestrel' },
    supervisor: { id: 9, label: 'Sam Okafor' },
    allocationId: 12,
  })
  expect(JSON.stringify(copy)).not.toContain('data:image')
  expect(JSON.stringify(copy)).toContain('"value":"x"')
})
