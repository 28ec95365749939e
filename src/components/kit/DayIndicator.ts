/** The kinds of dots under a day. */
export const DayIndicator = {
  confirmed: 'confirmed',
  completed: 'completed',
  inProgress: 'inProgress',
  pending: 'pending',
} as const

export type DayIndicator = (typeof DayIndicator)[keyof typeof DayIndicator]

/** The dots of each day, by "YYYY-MM-DD". */
export type DateIndicators = Readonly<Record<string, readonly DayIndicator[]>>
