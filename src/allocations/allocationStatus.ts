import type { AllocationStatusName } from '#/data/dashboard/documents'

/** Translation keys. */
export const allocationStatusLabels: Record<AllocationStatusName, string> = {
  confirmed: 'status.confirmed',
  pending: 'status.pending',
  declined: 'status.declined',
  new: 'status.new',
  invoiced: 'status.invoiced',
}

/** The chip of each status. */
export const allocationStatusClassNames: Record<AllocationStatusName, string> = {
  confirmed: 'allocation-status-confirmed',
  pending: 'allocation-status-pending',
  declined: 'allocation-status-declined',
  new: 'allocation-status-new',
  invoiced: 'allocation-status-invoiced',
}
