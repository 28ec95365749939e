import { nextMillisId } from '#/util/ids'

/** Of what the server doesn't know yet: its own ids are numbers. */
export const localItemId = (): string => `_${nextMillisId().toString(36)}`
