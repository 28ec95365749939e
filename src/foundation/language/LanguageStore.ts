import { Settings } from 'luxon'
import { makeAutoObservable, observableRef } from 'mobx'
import { deviceLanguage } from '#/app/util/deviceLanguage'
import { storageService } from '#/offline/storageService'
import { authStrings, englishStrings } from '../texts/english'
import type { StringTable } from '../texts/StringTable'
import { installLanguage } from '../texts/translator'
import { isLanguage, Language } from './Language'
import { loginStrings } from './loginStrings'

type Bundles = Partial<Record<Language, Readonly<StringTable>>>

/** Fetches a language's texts from the server and hands them to `keepBundle`. */
type Download = (language: Language) => Promise<unknown>

const CHOSEN = 'selected_language'
const BUNDLES = 'translations'

const isTable = (value: unknown): value is StringTable =>
  !!value && typeof value === 'object' && Object.values(value).every((text) => typeof text === 'string')

function readBundles(stored: unknown): Bundles {
  try {
    const parsed: unknown = typeof stored === 'string' ? JSON.parse(stored) : stored
    return Object.fromEntries(
      Object.entries(parsed ?? {}).filter(([code, table]) => isLanguage(code) && isTable(table)),
    )
  } catch (error) {
    console.error('[GT]: The stored language bundles are unreadable:', error)
    return {}
  }
}

export class LanguageStoreClass {
  selectedLanguage: Language = Language.English
  languageBundle: Bundles = { en: englishStrings }
  private download: Download | undefined = undefined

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

  initialise(): void {
    this.loadSelectedLanguage().catch((error: unknown) =>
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
    this.setSelectedLanguage(language)
    await storageService.setItem(CHOSEN, language)
    await this.setSelectedLanguageBundle(language)
  }

  setSelectedLanguage(language: Language): void {
    this.selectedLanguage = language
    Settings.defaultLocale = language
  }

  /** Installs the best texts that the device has; with a session, the missing bundle is fetched. */
  async setSelectedLanguageBundle(language: Language): Promise<void> {
    if (language === Language.English) {
      installLanguage(language)
      this.setLanguageBundle({ en: englishStrings })
      return
    }
    const bundles = readBundles(await storageService.getItem(BUNDLES))
    if (language !== this.selectedLanguage) return
    if (bundles[language]) {
      installLanguage(language, bundles[language])
      this.setLanguageBundle(bundles)
      return
    }
    this.setLoginLanguageBundle(language)
    if (await storageService.getItem('jwt')) await this.download?.(language)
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
    await storageService.setItem(BUNDLES, JSON.stringify({ [language]: table }))
  }
}

export const LanguageStore = new LanguageStoreClass()
