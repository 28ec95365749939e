export const AllocationStatusFilter = {
  ALL: 'all',
  CONFIRMED: 'confirmed',
  PENDING: 'pending',
  DECLINED: 'declined',
} as const
export type AllocationStatusFilter = (typeof AllocationStatusFilter)[keyof typeof AllocationStatusFilter]

/** Where one activity's check for overlapping times stands. */
export const TimeValidationState = {
  Validating: 'VALIDATING',
  OverlappingTime: 'OVERLAPPING_TIME',
  ValidTime: 'VALID_TIME',
} as const
export type TimeValidationState = (typeof TimeValidationState)[keyof typeof TimeValidationState]

export function isSuccessStatus(status: number): boolean {
  return status >= 200 && status < 300
}
