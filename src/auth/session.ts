export { endSession, type EndReason } from './endSession'
export { joinSession, type SessionPart } from './sessionParts'
export { startSession, type NewSession } from './startSession'
