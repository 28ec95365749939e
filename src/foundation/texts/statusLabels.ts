import { t } from './translator'

/** Looked up at every call, so that the label follows the language. */
const labelOf = (keys: Record<string, string>, name: string): string | undefined =>
  Object.hasOwn(keys, name) ? t(keys[name]) : undefined

const orderStatuses = {
  pending: 'status.pending',
  confirmed: 'status.confirmed',
  declined: 'status.declined',
  invoiced: 'status.invoiced',
  new: 'status.new',
  'in progress': 'InProgress',
  completed: 'status.completed',
}
const formStatuses = {
  completed: 'status.completed',
  pending: 'status.pending',
  action: 'status.action',
}
const leaveTypes = {
  annual: 'status.annual',
  'personal carers': 'status.personal',
  sick: 'status.sick',
  other: 'status.other',
}
const complianceTypes = {
  no_expiry: 'status.no.expiry',
  date_expiry: 'status.date.expiry',
  number_expiry: 'status.number.expiry',
  date_number_expiry: 'status.date.number.expiry',
  attachment: 'status.attachment',
  bim_360: 'status.bim360',
}

interface Labelled {
  type: string
  label: string
}

export const orderStatusLabel = ({ name }: { name: string }) => labelOf(orderStatuses, name) || name
export const formStatusLabel = ({ name, label }: { name: string; label: string }) =>
  labelOf(formStatuses, name) ?? label
export const hireTypeLabel = (type: number) =>
  labelOf({ 1: 'status.wet', 2: 'status.dry' }, String(type)) ?? ''
export const leaveTypeLabel = ({ type, label }: Labelled) => labelOf(leaveTypes, type) ?? label
export const complianceTypeLabel = ({ type, label }: Labelled) => labelOf(complianceTypes, type) ?? label
