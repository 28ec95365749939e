import { DateTime, Settings } from 'luxon'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { I18nDateFormatter } from './I18nDateFormatter'

const { defaultZone, defaultLocale } = Settings
beforeAll(() => {
  Object.assign(Settings, { defaultZone: 'Australia/Brisbane', defaultLocale: 'en' })
})
afterAll(() => {
  Object.assign(Settings, { defaultZone, defaultLocale })
})

const formatter = new I18nDateFormatter({ date: { stamp: "dd.MM.yyyy 'at site'" } })
const { DATE, TIME, DATETIME, DATETIME_EXPRESSION } = formatter.ServerFormatType
const evening = '2026-05-04T18:05:09'

test.each([
  [DATE, '2026-05-04T00:00:00'],
  [TIME, '0000-01-01T18:05:09'],
  [DATETIME, evening],
  [DATETIME_EXPRESSION, '2026-05-04T08:05:09Z'],
])('the server gets type %d as %s', (type, text) => {
  expect(formatter.toServerFormat(type, evening)).toBe(text)
  expect(formatter.toServerFormat(type, DateTime.fromISO(evening).toJSDate())).toBe(text)
})

test('formats by name, from a text in its own format', () => {
  expect(formatter.date('stamp', '04/05/2026', 'dd/MM/yyyy')).toBe('04.05.2026 at site')
  expect(formatter.time('short', evening)).toMatch(/6:05/)
})

test.each([undefined, null, 7, 'tomorrow', new Date(Number.NaN)])('%s is no date', (value) => {
  expect(() => formatter.parse(value)).toThrow('Invalid Date provided.')
})
