import { wait } from '#/util/wait'

/*
 * WebKit ends the requests of a page as soon as another one is asked for, and lets none out until that has come: seconds, on a
 * weak signal. The page runs on meanwhile, and would note a lost connection that never was.
 */

const LOOK_EVERY = 250
/** A page that has not come by then comes no more. */
const LONGEST = 60_000

const { fetch: ask } = globalThis

/** What needs no connection fails then as well, and only then. */
const isBeingLeft = () =>
  ask('data:,').then(
    () => false,
    () => true,
  )

/** `fetch` for what a server answers: its failure is told once the page is sure to stay. */
export async function askServer(...given: Parameters<typeof fetch>): Promise<Response> {
  try {
    return await fetch(...given)
  } catch (error) {
    const end = performance.now() + LONGEST
    while (performance.now() < end && (await isBeingLeft())) await wait(LOOK_EVERY)
    throw error
  }
}
