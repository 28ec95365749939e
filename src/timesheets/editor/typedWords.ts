import { browserLocalStorage } from '#/offline/browserLocalStorage'
import { parseStored } from '#/offline/storageKeys'
import { type AnyTimesheet, fieldRows } from '../record/fields'
import { patchTimesheet, readAnyTimesheet } from '../record/timesheet'
import { writePendingTexts } from './pendingTexts'

const KEY = 'typed_words'

/** Whoever closes or reloads a page gives it no time to write into the database. */
export function keepTypedWords(id: string): void {
  writePendingTexts()
  const timesheet: AnyTimesheet | null = readAnyTimesheet(id)
  if (!timesheet) return
  const texts = fieldRows.flatMap(([, { record, isText }]) => (isText ? [record] : []))
  const words = Object.fromEntries(texts.map((field) => [field, timesheet[field]]))
  browserLocalStorage.setItem(KEY, JSON.stringify({ id, words }))
}

export const forgetTypedWords = (): void => browserLocalStorage.removeItem(KEY)

/** After a start: the edit may be older than the words. */
export function bringBackTypedWords(id: string): void {
  const words = parseStored(KEY, browserLocalStorage.getItem(KEY))
  forgetTypedWords()
  if (words?.id !== id || !readAnyTimesheet(id)) return
  patchTimesheet(id, words.words)
}
