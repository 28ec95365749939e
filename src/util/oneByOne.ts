/** Gives a function that begins each piece of work only when the one before is over, however that has ended. */
export function oneByOne() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(work: () => Result | Promise<Result>): Promise<Result> => {
    const done = last.catch(() => undefined).then(work)
    last = done
    return done
  }
}
