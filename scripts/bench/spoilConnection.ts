import type { RunningPlatform } from '../../local-platform'

/** A connection that loses requests, answers and its temper, until the returned function is called. */
export function spoilConnection({ failures }: RunningPlatform, random: () => number): () => void {
  const pass = failures.pass.bind(failures)
  failures.pass = async (target, carryOut) => {
    if (target.method !== 'POST') return pass(target, carryOut)
    const fate = random()
    if (fate < 0.1) failures.add({ noAnswer: 'unsent', times: 1 })
    else if (fate < 0.25) failures.add({ noAnswer: 'lost', times: 1 })
    else if (fate < 0.3) failures.add({ status: 503, times: 1 })
    return pass(target, carryOut)
  }
  return () => {
    failures.pass = pass
    failures.clear()
  }
}
