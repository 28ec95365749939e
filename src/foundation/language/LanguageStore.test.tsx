import { DateTime } from 'luxon'
import { autorun } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { storageService } from '#/offline/storageService'
import { englishStrings } from '../texts/english'
import { t } from '../texts/translator'
import { applyLanguage } from './applyLanguage'
import type { Language } from './Language'
import { LanguageStore } from './LanguageStore'

const weekday = () => DateTime.fromISO('2026-05-04').toFormat('cccc')
const speak = (language: string) => vi.spyOn(navigator, 'language', 'get').mockReturnValue(language)
const download = vi.fn<(language: string) => Promise<unknown>>()

beforeEach(async () => {
  await storageService.clearAll()
  await applyLanguage('en')
  await storageService.removeItem('selected_language')
  // Nobody is signed in.
  download.mockReset().mockResolvedValue(false)
  LanguageStore.downloadWith(download)
})

const signIn = (bundle: Record<string, string>) =>
  download.mockImplementation((language) => LanguageStore.keepBundle(language as Language, bundle))

test('a first start takes the language of the device, and its login texts until there is a session', async () => {
  speak('fr-CA')
  await LanguageStore.loadSelectedLanguage()
  expect(await storageService.getItem('selected_language')).toBe('fr')
  expect([t('login.action'), t('menu.title'), weekday()]).toEqual(['Se connecter', 'Explore', 'lundi'])
})

test('a language that the app does not speak becomes English', async () => {
  speak('de-DE')
  await LanguageStore.loadSelectedLanguage()
  expect([LanguageStore.selectedLanguage, weekday()]).toEqual(['en', 'Monday'])
})

test('a bundle is downloaded once there is a session, kept, and used without the network', async () => {
  signIn({ 'menu.title': 'Explorar' })
  await applyLanguage('es')
  expect(t('menu.title')).toBe('Explorar')

  await applyLanguage('en')
  expect([t('menu.title'), t('login.action'), weekday()]).toEqual(['Explore', 'Login', 'Monday'])
  expect(LanguageStore.languageBundle).toEqual({ en: englishStrings })

  download.mockReset()
  await LanguageStore.apply('es')
  expect(t('menu.title')).toBe('Explorar')
  expect(download).not.toHaveBeenCalled()

  signIn({ 'menu.title': 'Descubrir' })
  await LanguageStore.refreshBundle()
  expect(t('menu.title')).toBe('Descubrir')
})

test('what shows a text follows the language, and changes at once with it', async () => {
  const shown: string[] = []
  const stop = autorun(() => void shown.push(`${t('login.action')}, ${t('menu.title')}`))
  signIn({ 'menu.title': 'Explorar', 'login.action': 'Iniciar' })
  await applyLanguage('es')
  signIn({ 'menu.title': 'Explorer' })
  await applyLanguage('fr')
  stop()
  expect(shown).toEqual(['Login, Explore', 'Iniciar, Explorar', 'Login, Explorer'])
})

test('nothing of the former language is left where the new one has no text', async () => {
  await storageService.setItem('translations', JSON.stringify({ es: { 'menu.title': 'Explorar' } }))
  await applyLanguage('es')
  await storageService.setItem('translations', JSON.stringify({ fr: { 'menu.profile': 'Mon profil' } }))
  await applyLanguage('fr')
  expect([t('menu.title'), t('menu.profile')]).toEqual(['Explore', 'Mon profil'])
})

test('a bundle that arrives after another choice changes nothing', async () => {
  await applyLanguage('en')
  await LanguageStore.keepBundle('es', { 'menu.title': 'Explorar' })
  expect(t('menu.title')).toBe('Explore')
  expect(await storageService.getItem('translations')).toBeNull()
})

test.each(['{', '[]', '{"fr":{"menu.title":5}}', '"text"'])(
  'stored bundles %s count as none',
  async (stored) => {
    vi.spyOn(console, 'error').mockReturnValue()
    await storageService.setItem('translations', stored)
    await applyLanguage('fr')
    expect([t('login.action'), t('menu.title')]).toEqual(['Se connecter', 'Explore'])
  },
)
