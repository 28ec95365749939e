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

/** No server of ours answers with a page. Until somebody has signed in to a hotspot, its own comes in place of every answer. */
async function isPageInBetween(answer: Response): Promise<boolean> {
  const isPage = answer.ok && answer.headers.get('content-type')?.startsWith('text/html')
  // Some servers call a bare word such as "OK" a page as well.
  return !!isPage && /^\s*</.test(await answer.clone().text())
}

/** `fetch` for what a server answers: its failure is told once the page is sure to stay. */
export async function askServer(...given: Parameters<typeof fetch>): Promise<Response> {
  try {
    const answer = await fetch(...given)
    if (await isPageInBetween(answer)) throw new TypeError('Failed to fetch', { cause: 'A page came back' })
    return answer
  } catch (error) {
    const end = performance.now() + LONGEST
    while (performance.now() < end && (await isBeingLeft())) await wait(LOOK_EVERY)
    throw error
  }
}
