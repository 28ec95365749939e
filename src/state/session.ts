import { SessionOver } from '#/util/sessionEnd'
import { AppStore } from './stores/AppStore'

export { SessionOver }

/** Fails with `SessionOver` as soon as the session is over; a step that is waited for with it, too. */
export interface Here {
  (): void
  <Result>(step: PromiseLike<Result>): Promise<Result>
}

/**
 * Every step of a session belongs to `AppStore.session` and does nothing once that is over. Work of several steps takes
 * `const here = inThisSession()` before the first one and waits for each with it: `await here(ask())`. The linter then
 * refuses a bare `await` in that function.
 */
export function inThisSession(): Here {
  const { session } = AppStore
  const check = () => {
    if (AppStore.session !== session) throw new SessionOver()
  }
  const wait = async (step: PromiseLike<unknown>) => {
    try {
      return await step
    } finally {
      check()
    }
  }
  return ((step?: PromiseLike<unknown>) => (step ? wait(step) : check())) as Here
}

/** For whoever asks before they are signed in: it is nothing to them that somebody else's session ends meanwhile. */
export const beforeSignIn = ((step?: PromiseLike<unknown>) => step) as Here

/** For work that nobody takes further: a session that ends meanwhile ends it without a word. */
export async function whileSessionLasts<Result>(
  work: (here: Here) => Promise<Result>,
): Promise<Result | undefined> {
  try {
    return await work(inThisSession())
  } catch (error) {
    if (error instanceof SessionOver) return undefined
    throw error
  }
}
