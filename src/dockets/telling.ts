import { reportUnhandledError } from '#/data/clients/reportApiError'

/** Runs what a button has begun, and tells of a failure such as a device that has no room left. */
export async function telling(work: () => Promise<unknown>): Promise<void> {
  try {
    await work()
  } catch (error) {
    await reportUnhandledError({ error })
  }
}
