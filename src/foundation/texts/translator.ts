import { runInAction } from 'mobx'
import type { Language } from '../language/Language'
import { getDefaultTerms } from './defaultTerms'
import { englishStrings } from './english'
import type { StringTable, TermTable } from './StringTable'
import { capFirst, Translator } from './TranslatorClass'

export { getDefaultTerms }
export type { StringTable, TermTable }

/** The app's one translator. */
export const translator = new Translator({ strings: englishStrings })
export const { t, tp } = translator

const defaultTerms = getDefaultTerms()
let tenantTerms: Readonly<TermTable> = {}
let inForce: { language: Language; bundle?: Readonly<StringTable> } = { language: 'en' }

/** A bundle holds texts under their keys, and words under the terms; not every term has a default word. */
const isTerm = (key: string) => Object.hasOwn(defaultTerms, key) || !(key.includes('.') || isOnlyText(key))

/** "Team" is also a word in other texts. */
const isOnlyText = (key: string) => key !== 'Team' && Object.hasOwn(englishStrings, key)

/** The term table of a language: the words its bundle has for the terms, and over them the tenant's own. */
export function getLanguageTerms(language: Language, bundle: Readonly<StringTable> = {}): TermTable {
  if (language === 'en') return { ...tenantTerms }
  // A noun that the tenant names is the tenant's in every case, so that "day sheet" never meets "Feuille".
  const named = new Set(Object.keys(tenantTerms).map((term) => term.toLowerCase()))
  const words = Object.entries(bundle).filter(([key]) => isTerm(key) && !named.has(key.toLowerCase()))
  return { ...Object.fromEntries(words), ...tenantTerms }
}

function installTerms(): TermTable {
  const { language, bundle } = inForce
  return translator.updateTerms(getLanguageTerms(language, bundle), language === 'en' ? undefined : capFirst)
}

/** Installs a tenant's term table as the server sent it ({} for none); gives the complete table. */
export function setTenantTerms(received: Readonly<TermTable>): TermTable {
  tenantTerms = received
  return installTerms()
}

/** Puts a language's texts and terms in force; what the bundle lacks is English. */
export function installLanguage(language: Language, bundle?: Readonly<StringTable>): void {
  if (language === inForce.language && bundle === inForce.bundle) return
  inForce = { language, bundle }
  runInAction(() => {
    translator.updateStrings({ ...englishStrings, ...bundle })
    installTerms()
  })
}
