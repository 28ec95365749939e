import { makeVar } from '@apollo/client'
import { onSessionEnd } from '#/util/sessionEnd'

/** What was typed into the global search; the main menu and My Day share it. */
export const globalSearchTermVar = makeVar('')

export const setGlobalSearchTerm = (term: string): void => void globalSearchTermVar(term)
export const clearGlobalSearchTerm = (): void => setGlobalSearchTerm('')
export const hasGlobalSearchTerm = (): boolean => globalSearchTermVar() !== ''

onSessionEnd(clearGlobalSearchTerm)
