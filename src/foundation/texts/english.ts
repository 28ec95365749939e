import type { StringTable } from './StringTable'
import { allocationsStrings } from './english/allocations'
import { formsStrings } from './english/forms'
import { formsEngineStrings } from './english/formsEngine'
import { homeStrings } from './english/home'
import { itemsStrings } from './english/items'
import { authStrings, englishLoginStrings, tenantLoginStrings } from './english/login'
import { profileStrings } from './english/profile'
import { sharedStrings } from './english/shared'
import { shellStrings } from './english/shell'
import { siteDiaryStrings } from './english/siteDiary'
import { timesheetsStrings } from './english/timesheets'
import { wordsStrings } from './english/words'

export { authStrings, englishLoginStrings }

/** Every text of the app in English; no key stands in two of these files. */
export const englishStrings: Readonly<StringTable> = {
  ...wordsStrings,
  ...shellStrings,
  ...sharedStrings,
  ...authStrings.greeting,
  ...authStrings.authentication,
  ...authStrings.authorisation,
  ...authStrings.tenantSelection,
  ...englishLoginStrings,
  ...tenantLoginStrings,
  ...homeStrings,
  ...allocationsStrings,
  ...timesheetsStrings,
  ...formsStrings,
  ...formsEngineStrings,
  ...siteDiaryStrings,
  ...itemsStrings,
  ...profileStrings,
}
