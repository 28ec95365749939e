import { inTime } from './wait'

const PATIENCE = 3000

/**
 * Whether the work is done in a moment. On a weak signal nobody waits longer for what the device can do without; the
 * work itself goes on.
 */
export function endsSoon(work: Promise<unknown>, patience = PATIENCE): Promise<boolean> {
  const done = () => true
  return inTime(work.then(done, done), patience).then(Boolean)
}
