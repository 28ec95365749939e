import { isLanguage, Language } from './Language'

/** The browser's language when the app speaks it, else English. */
export function deviceLanguage(): Language {
  const code = navigator.language.slice(0, 2).toLowerCase()
  return isLanguage(code) ? code : Language.English
}
