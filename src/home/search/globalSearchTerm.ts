import { sessionVar } from '#/util/sessionVar'

/** What was typed into the global search; the main menu and My Day share it. */
export const globalSearchTermVar = sessionVar('')

export const setGlobalSearchTerm = (term: string): void => void globalSearchTermVar(term)
export const clearGlobalSearchTerm = (): void => setGlobalSearchTerm('')
export const hasGlobalSearchTerm = (): boolean => globalSearchTermVar() !== ''
