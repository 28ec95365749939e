export const wait = (milliseconds: number): Promise<undefined> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds))

/** What the work comes to, or nothing when that takes longer. The work itself goes on. */
export const inTime = <Result>(
  work: PromiseLike<Result> | undefined,
  milliseconds: number,
): Promise<Result | undefined> => Promise.race([work, wait(milliseconds)])
