export type Permission = 'granted' | 'denied' | 'prompt'

/** The platforms also know "prompt-with-rationale" (asked before). */
export const toPermission = (state: string | undefined): Permission =>
  state === 'granted' || state === 'denied' ? state : 'prompt'
