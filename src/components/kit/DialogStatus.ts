/** The road of a dialog that runs an operation. */
export const DialogStatus = {
  idle: 'IDLE',
  confirm: 'CONFIRM',
  loading: 'LOADING',
  error: 'ERROR',
  success: 'SUCCESS',
} as const

export type DialogStatus = (typeof DialogStatus)[keyof typeof DialogStatus]
