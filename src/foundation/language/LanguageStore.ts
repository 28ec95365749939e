import { Settings } from 'luxon'
import { makeAutoObservable, observableRef } from 'mobx'
import { deviceLanguage } from './deviceLanguage'
import { storageService } from '#/offline/storageService'
import { authStrings, englishStrings } from '../texts/english'
import type { StringTable } from '../texts/StringTable'
import { installLanguage } from '../texts/translator'
import { isLanguage, Language } from './Language'
import { loginStrings } from './loginStrings'

type Bundles = Partial<Record<Language, Readonly<StringTable>>>

/** Fetches a language's texts from the server and hands them to `keepBundle`; false when nobody is signed in to ask. */
type Download = (language: Language, isQuiet?: boolean) => Promise<unknown>

const CHOSEN = 'selected_language'

async function storedBundles(): Promise<Bundles> {
  const bundles = Object.entries(await storageService.getItem('translations', {}))
  return Object.fromEntries(bundles.filter(([code]) => isLanguage(code)))
}

async function keepChosen(language: Language): Promise<void> {
  if ((await storageService.getItem(CHOSEN)) !== language) await storageService.setItem(CHOSEN, language)
}

export class LanguageStoreClass {
  selectedLanguage: Language = Language.English
  languageBundle: Bundles = { en: englishStrings }
  /** Counts the changes of language, so that what is on screen can be drawn anew. */
  changes = 0
  private download: Download = async () => false

  constructor() {
    makeAutoObservable<this, 'download'>(
      this,
      { languageBundle: observableRef, download: false, downloadWith: false },
      { autoBind: true },
    )
  }

  /** The query API registers its way to the bundles here. */
  downloadWith(download: Download): void {
    this.download = download
  }

  /** The start of the app; English will do when the device can't be read. */
  async initialise(): Promise<void> {
    await this.loadSelectedLanguage().catch((error: unknown) =>
      console.error('[GT]: Unable to load the language:', error),
    )
  }

  /** Takes the language chosen before, else the device's. */
  async loadSelectedLanguage(): Promise<void> {
    const stored = await storageService.getItem(CHOSEN)
    await this.apply(isLanguage(stored) ? stored : deviceLanguage())
  }

  /** Makes a language the app's own, for this run and the next ones. */
  async apply(language: Language): Promise<void> {
    const isOther = language !== this.selectedLanguage
    this.setSelectedLanguage(language)
    // Side by side: on a full device the texts still follow.
    await Promise.all([keepChosen(language), this.setSelectedLanguageBundle(language)])
    if (isOther) this.countChange()
  }

  setSelectedLanguage(language: Language): void {
    this.selectedLanguage = language
    Settings.defaultLocale = language
    document.documentElement.lang = language
  }

  /** Installs the best texts that can be had: the device's, else the server's; before a sign-in those of the login. */
  async setSelectedLanguageBundle(language: Language): Promise<void> {
    if (language === Language.English) {
      installLanguage(language)
      this.setLanguageBundle({ en: englishStrings })
      return
    }
    const held = this.languageBundle[language] ? this.languageBundle : await storedBundles()
    if (language !== this.selectedLanguage) return
    if (held[language]) {
      installLanguage(language, held[language])
      this.setLanguageBundle(held)
      return
    }
    if ((await this.download(language)) === false && language === this.selectedLanguage)
      this.setLoginLanguageBundle(language)
  }

  /** Asks the server for the texts anew, which may be newer than the device's; English is built in. Tells whether it has answered. */
  async refreshBundle(): Promise<boolean> {
    return this.selectedLanguage === Language.English || !!(await this.download(this.selectedLanguage, true))
  }

  setLoginLanguageBundle(language: Language): void {
    installLanguage(language, loginStrings[language] ?? authStrings.greeting)
  }

  setLanguageBundle(bundles: Bundles): void {
    this.languageBundle = bundles
  }

  /** Takes a downloaded bundle: into the texts when it is still the chosen language, and onto the device. */
  async keepBundle(language: Language, table: Readonly<StringTable>): Promise<void> {
    if (language !== this.selectedLanguage) return
    installLanguage(language, table)
    this.setLanguageBundle({ [language]: table })
    await storageService.setItem('translations', JSON.stringify({ [language]: table }))
  }

  private countChange(): void {
    this.changes += 1
  }
}

export const LanguageStore = new LanguageStoreClass()
