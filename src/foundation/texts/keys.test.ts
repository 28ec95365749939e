import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { getDefaultTerms } from './defaultTerms'
import { englishStrings } from './english'

const CALL = /\b(tp?)\(\s*'([\w&#]+(?:\.[\w&#]+)+)'/g

test('every dotted key that the app asks for has an English text', () => {
  const known = { ...getDefaultTerms(), ...englishStrings }
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.tsx?$/.test(file) && !file.includes('.test.'),
  )
  const missing = files.flatMap((file) =>
    [...readFileSync(join('src', file), 'utf8').matchAll(CALL)]
      .flatMap(([, call, key]) => (call === 'tp' ? [`${key}.single`, `${key}.plural`] : [key]))
      .filter((key) => !Object.hasOwn(known, key))
      .map((key) => `${file}: ${key}`),
  )
  expect(missing).toEqual([])
})
