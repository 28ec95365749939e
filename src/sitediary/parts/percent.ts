/** How an amount is written as a part of its budget. */
export type ToPercent = (amount: number, budget: number) => number

/** To one decimal place. */
export const percentOfBudget: ToPercent = (amount, budget) =>
  budget === 0 ? 0 : Math.round((amount / budget) * 1000) / 10

/** In whole numbers, of which none says "nothing" or "all" too early. */
export function percentOfExpected(amount: number, budget: number): number {
  const percent = budget === 0 ? 0 : (amount / budget) * 100
  if (percent > 0 && percent < 0.5) return 1
  if (percent >= 99.5 && percent < 100) return 99
  return Math.round(percent)
}
