/*
 * Splits the installed kit itself instead of a sample, so a package update that changes the file's
 * shape shows here.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { splitKit } from './kit-split-plugin'

/**
 * Gathers names from several export lines, as each element gets its own; sorted, because splitting
 * changes their order.
 */
const exportsOf = (code: string) =>
  [...code.matchAll(/^export \{ (.*) \}/gm)].flatMap(([, names]) => names.split(', ')).sort()

test('the kit keeps every name, and an element comes with what it needs', () => {
  const kit = readFileSync('node_modules/@ionic/react/dist/index.js', 'utf8')
  const { code, parts } = splitKit(kit)
  expect(exportsOf(code)).toEqual(exportsOf(kit))
  expect(parts.get('IonInput')).toMatch(
    /^import React.*\n(?:import .*\n)*import .*ion-input\.js';\n+const IonInput = /,
  )
  expect(parts.get('IonInput')).not.toContain('ion-datetime')
})
