import type { Language } from './Language'
import { LanguageStore } from './LanguageStore'

/** The one way to change the language: chosen, stored, and its texts put over the English ones. */
export const applyLanguage = (language: Language): Promise<void> => LanguageStore.apply(language)
