/** A worker of a shift's crew, with the own part of it. */
export interface CrewValue {
  userId: number
  allocationId: number
}

/** As an address names them: "15-101,16-102". */
export const writeCrewValues = (crew: readonly CrewValue[]): string =>
  crew.map(({ userId, allocationId }) => `${userId}-${allocationId}`).join()

export const readCrewValues = (text = ''): CrewValue[] =>
  [...text.matchAll(/(\d+)-(\d+)/g)].map(([, user, allocation]) => ({
    userId: Number(user),
    allocationId: Number(allocation),
  }))
