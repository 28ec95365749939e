import { expect, it } from 'vitest'
import { allocationMutations } from './answerMutations'

it('lets the last answer to an allocation count', () => {
  const [confirm, decline] = ['confirm', 'decline'].map((word) => ({
    operationName: `${word}DailyLogTrackingAllocation`,
    variables: { id: 'TrackingAllocation:1' },
  }))
  for (const { squashGraphOperationMachines } of Object.values(allocationMutations))
    expect(squashGraphOperationMachines(decline!, confirm!)).toBe(decline)
})
