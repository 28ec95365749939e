import { DateTime } from 'luxon'
import type { OrderCreate } from '#/data/queryapi/writes/orders'
import type { FieldMetadata, Validation } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { isoDatePart } from '#/util/dates'

export interface Choice {
  label: string
  value: string
}

/** The answers, by the ids of their fields. */
export interface OrderAnswers {
  /** The id of a hire type. */
  orderType: string
  client: Choice | null
  project: Choice | null
  location: string | null
  location2: string | null
  startEndDate: { value1: string | null; value2: string | null }
  description: string | null
  contacts: readonly Choice[] | null
  job_number: string | null
  purchase_order_number: string | null
  comments: string | null
  tags: readonly Choice[] | null
}

export function newOrder(): OrderAnswers {
  const today = `${DateTime.now().toISODate()}T00:00:00`
  return {
    orderType: '1',
    client: null,
    project: null,
    location: '',
    location2: '',
    startEndDate: { value1: today, value2: today },
    description: '',
    contacts: null,
    job_number: '',
    purchase_order_number: '',
    comments: '',
    tags: null,
  }
}

const isWithinAYear: Validation = ({ fieldValue }) => {
  const { value1: start, value2: end } = fieldValue as OrderAnswers['startEndDate']
  const isTooLong = start && end && DateTime.fromISO(end) >= DateTime.fromISO(start).plus({ years: 1 })
  return isTooLong ? [t('myitems.myorders.create.validation.date')] : []
}

const text = (id: keyof OrderAnswers, label: string, type = 'text'): FieldMetadata => ({
  id,
  type,
  floatingLabelText: t(label),
  placeholder: t(label),
})

/** `isNamed`: the tenant's orders go by a name. */
export const createOrderFields = (isNamed: boolean): FieldMetadata[] => [
  {
    id: 'orderType',
    type: 'dropdown',
    label: `${t('Wet hire')} / ${t('Dry hire')}`,
    is_required: true,
    choices: [
      { value: '1', label: t('Wet hire') },
      { value: '2', label: t('Dry hire') },
    ],
  },
  {
    id: 'client',
    type: 'client',
    parent_type: 'dropahead',
    is_required: true,
    floatingLabelText: t('Client'),
  },
  {
    ...text('project', 'Project', 'project'),
    parent_type: 'dropahead',
    field_data: { client: ['client', 'value'] },
    is_conditional: true,
    condition: { should_display: true, question: 'client', has_value: 'any' },
  },
  text('location', 'myitems.myorders.create.location1'),
  text('location2', 'myitems.myorders.create.location2'),
  { id: 'startEndDate', type: 'datespan', parent_type: 'span', is_required: true, validation: isWithinAYear },
  text('description', isNamed ? 'myitems.myorders.label.orderName' : 'Job description'),
  {
    id: 'contacts',
    type: 'contact',
    parent_type: 'chipahead',
    floatingLabelText: t('Contacts'),
    field_data: { client: ['client', 'value'], project: ['project', 'value'] },
    query_params: { valueType: 'id', hasEmail: false },
  },
  text('job_number', 'WO'),
  text('purchase_order_number', 'PO'),
  text('comments', isNamed ? 'Description' : 'Comments', 'textarea'),
  { id: 'tags', type: 'tag', parent_type: 'chipahead', floatingLabelText: t('Tags'), child_type: 'order' },
]

const reference = ({ value }: Choice) => ({ id: Number.parseInt(value, 10) })

export function toOrderCreate({ orderType, startEndDate, client, ...answers }: OrderAnswers): OrderCreate {
  return {
    hire_type: { id: Number(orderType) },
    client: reference(client!),
    project: answers.project ? reference(answers.project) : undefined,
    location: answers.location ?? '',
    location2: answers.location2 ?? '',
    start_date: isoDatePart(startEndDate.value1!),
    end_date: isoDatePart(startEndDate.value2!),
    description: answers.description ?? '',
    contacts: (answers.contacts ?? []).map(reference),
    job_number: answers.job_number ?? '',
    purchase_order_number: answers.purchase_order_number ?? '',
    comments: answers.comments ?? '',
    tags: (answers.tags ?? []).map(reference),
  }
}
