export type Permission = 'granted' | 'denied' | 'prompt'

/** The platforms also know "limited" (some photos) and "prompt-with-rationale" (asked before). */
export function toPermission(state: string | undefined): Permission {
  if (state === 'granted' || state === 'limited') return 'granted'
  return state === 'denied' ? 'denied' : 'prompt'
}
