import type { ShiftFulfilmentStatus } from '#/data/dashboard/documents'

const colors: Partial<Record<string, string>> = {
  NONE: 'danger',
  UNDER: 'warning',
  FULFILL: 'success',
  OVER: 'warning',
}

/** The kit's colour for how far a shift has the people or the machines that it needs. */
export const fulfilmentColor = (status: ShiftFulfilmentStatus | null | undefined): string =>
  colors[status ?? ''] ?? 'medium'

/** Without a number that is needed, any is enough. */
export function fulfilmentOf(allocated: number, required = allocated): ShiftFulfilmentStatus {
  if (allocated <= 0) return 'NONE'
  if (allocated === required) return 'FULFILL'
  return allocated < required ? 'UNDER' : 'OVER'
}
