/**
 * Hours and minutes as they are typed, filled from the right: 1, 2, 3 shows 00:01, 00:12, 01:23. A fifth digit is
 * refused.
 */
export function maskDuration(typed: string): string {
  const digits = typed.replace(/\D/g, '')
  if (!digits) return ''
  const filled = digits.replace(/^0+/, '').slice(0, 4).padStart(4, '0')
  return `${filled.slice(0, 2)}:${filled.slice(2)}`
}
