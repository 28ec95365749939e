import { allocationMutations } from '#/allocations/answerMutations'
import { registerMutationServices } from '#/data/dashboard/mutationServices'
import { timesheetMutations } from '#/timesheets/sending/mutations'

/** Tells the data layer of all changes that can be made without a connection; once, before the app starts. */
export const connectMutations = (): void =>
  registerMutationServices([...timesheetMutations, ...allocationMutations])
