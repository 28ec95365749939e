/** One measured number and the most it may be. */
export interface Figure {
  name: string
  value: number
  limit: number
  unit?: string
}

export const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]
