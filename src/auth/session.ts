/**
 * The ways into a tenant session and out of it.
 *
 * - The newer way: `#/app/start/authenticationMachine` signs the user in at the identity server (`identity/`), then
 *   `authorisationMachine` finds the tenant and its service token (`tenant/`). Flags choose it at the start.
 * - The older app shell: the same identity server for one typed tenant (`provider/`), or a password (`legacy/`).
 *
 * All of them meet in `startSession`, and all of them end through `endSession`: the user is forgotten first, then the
 * servers are told. Every step belongs to its session (`#/state/session`). Whatever shall run as long as somebody
 * is signed in joins with `joinSession`; what a user has in memory is a `sessionVar`, or registers with `onSessionEnd`.
 */
export { endSession } from './endSession'
export { joinSession } from './sessionParts'
