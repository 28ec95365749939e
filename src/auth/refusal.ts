/** A server's decision, or nothing left to ask with. Only such a failure ends a session, never a missing connection. */
export class Refusal extends Error {}

/** Nothing came back: asking once more now would only take time. */
export class SilentServer extends Error {}

export const isRefusal = (error: unknown): boolean => error instanceof Refusal
export const isSilentServer = (error: unknown): boolean => error instanceof SilentServer
