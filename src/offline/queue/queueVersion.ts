import { makeVar } from '@apollo/client'

/** Another number whenever the queue has changed. What reads it, the dashboard cache above all, looks again then. */
export const queueVersion = makeVar(0)
