import { afterEach, describe, expect, test } from 'vitest'
import { englishStrings } from './english'
import { I18n } from './I18n'
import { Translator } from './TranslatorClass'
import { getDefaultTerms, installLanguage, setTenantTerms, t, tp, translator } from './translator'

afterEach(() => {
  setTenantTerms({})
  installLanguage('en')
})

describe('texts', () => {
  test.each([
    ['a placeholder without an argument stays', t('error.unknown'), 'An Unknown Error Occurred: {0}'],
    ['an argument', t('error.unknown', 'tea'), 'An Unknown Error Occurred: tea'],
    [
      'one argument in two places',
      t('tenantLogin.authTypeNotMetError.title', '$&'),
      'You need to login with $&.',
    ],
    ['a term key gives its word alone', t('Timesheet', 'ignored'), 'Timesheet'],
    ['a marker without a term', t('myitems.menu.mycrew.secondary'), 'View your team groups.'],
    ['a free text', t('{{Worker}} {0}: {{Crew}}', 7), 'Worker 7: Crew'],
    ['an inherited name is no key', t('constructor'), 'constructor'],
    ['none', t(''), ''],
    ['none found', tp('search.found', 0, 0), '0 item found'],
    ['one found', tp('search.found', 1, 1), '1 item found'],
    ['two found', tp('search.found', 2, 2), '2 items found'],
    ['the first argument fills the next', t('{0} {1}', '{1}', 'x'), 'x x'],
    ['markers in arguments', t('{0}', '{{Worker}}'), '{{Worker}}'],
    ['a line break', t('offline.toast.goneOffline').split('\n').length, 3],
  ])('%s', (_, text, expected) => expect(text).toBe(expected))
})

describe("a tenant's terms", () => {
  test.each([
    [
      { timesheet: 'day sheet' },
      { timesheet: 'day sheet', Timesheet: 'Day sheet', Timesheets: 'Timesheets' },
    ],
    [
      { 'site diary': 'daily report' },
      { 'site diary': 'daily report', 'Site diary': 'Daily report', 'Site Diary': 'Daily Report' },
    ],
    [{ Timesheet: 'A', timesheet: 'b' }, { Timesheet: 'B' }],
    [{ Timesheet: 'day sheet' }, { Timesheet: 'Day sheet', timesheet: 'timesheet' }],
    [{ 'dry hire': 'DRY rental' }, { 'Dry hire': 'DRY rental', 'Dry Hire': 'Dry Rental' }],
    [{ 'site diary': 'état des lieux' }, { 'Site diary': 'État des lieux', 'Site Diary': 'État Des Lieux' }],
    [{ worker: '' }, { worker: '', Worker: 'Worker' }],
    [{ worker: 7 as unknown as string }, { worker: 'worker' }],
  ])('%j', (table, expected) => {
    translator.updateTerms({ order: 'job' })
    expect(translator.updateTerms(table)).toMatchObject({ ...expected, order: 'order' })
    expect(translator.terms).toMatchObject(expected)
  })

  test('only English writes each word of a title with a capital, and each language has its word for a team', () => {
    const words = () => [t('{{Site Diary}}'), t('TeamAssets')]
    setTenantTerms({ 'site diary': 'état des lieux' })
    expect(words()).toEqual(['État Des Lieux', 'Team Assets'])
    installLanguage('fr', { Team: 'Équipe', Assets: 'Équipements', TeamAssets: '{{Assets}} de l’{{Team}}' })
    expect(words()).toEqual(['État des lieux', 'Équipements de l’Équipe'])
  })

  test('win over the words of a language, in every case, whichever comes last', () => {
    const french = {
      Timesheet: 'Feuille',
      timesheet: 'feuille',
      Order: 'Commande',
      Crew: 'Équipe',
      'menu.title': 'Explorer',
    }
    const words = () => ['Timesheet', 'timesheet', 'Order', '{{Crew}}', 'menu.title'].map((key) => t(key))
    const expected = ['Day sheet', 'day sheet', 'Commande', 'Équipe', 'Explorer']

    setTenantTerms({ timesheet: 'day sheet' })
    installLanguage('fr', french)
    expect(words()).toEqual(expected)
    setTenantTerms({ timesheet: 'day sheet' })
    expect(words()).toEqual(expected)
    installLanguage('es', { 'menu.siteDiary': 'Diario' })
    expect(words()).toEqual(['Day sheet', 'day sheet', 'Order', 'Crew', 'Explore'])
  })
})

test('neither braces in a word nor the direction of a name change what stands beside them', () => {
  setTenantTerms({ worker: 'hand {0}' })
  expect(t('{{worker}}: {0}', 'Ana')).toBe('hand {0}: Ana')
  expect(t('{0}, {1}', 'Ana\u202E', 'Ben')).toBe('\u2068Ana\u202E\u2069, Ben')
})

test('a translator for complete tables takes terms as they stand and keeps the former ones', () => {
  const plain = new I18n({ strings: { a: '{{Timesheet}} {{timesheet}} {{worker}}' } })
  plain.updateTerms({ worker: 'hand' })
  plain.updateTerms({ timesheet: 'sheet' })
  expect(plain.t('a')).toBe('Timesheet sheet hand')
  expect(Object.keys(plain.terms)).toHaveLength(124)
  expect(Object.keys(new Translator().terms)).toHaveLength(135)
})

test('the default terms are a copy', () => {
  getDefaultTerms().Worker = 'changed'
  expect(getDefaultTerms().Worker).toBe('Worker')
})

test('every marker of the English texts is closed', () => {
  const open = Object.entries(englishStrings).filter(([, text]) =>
    /\{\{|\}\}/.test(text.replaceAll(/\{\{[\w ]+\}\}/g, '')),
  )
  expect(open).toEqual([])
})
