/*
 * Holds the policy text of `contentPolicy` against settings given as plain records, so no build is
 * needed.
 */
import { expect, test } from 'vitest'
import { contentPolicy } from './content-policy-plugin'

/**
 * Reads up to a semicolon, so the last directive, `form-action`, gives undefined here: the first
 * test matches it with `$` instead.
 */
const directive = (name: string, policy: string) => new RegExp(`${name} ([^;]*);`).exec(policy)?.[1]

test('a form in the page reaches no other host', () => {
  expect(contentPolicy({})).toMatch(/; form-action 'self'$/)
})

test('files may lie at any safe address, unless a setting tells where; scripts never', () => {
  expect(directive('connect-src', contentPolicy({}))).toContain(' https:')
  expect(directive('script-src', contentPolicy({}))).toBe("'self' 'wasm-unsafe-eval'")
  const narrowed = contentPolicy({ VITE_STORAGE_URL: 'https://one.example/files https://two.example' })
  // Both hosts come through without the path `/files`, and the bare `https:` is gone from the
  // list.
  expect(directive('connect-src', narrowed)).toBe(
    "'self' data: blob: https://one.example https://two.example",
  )
})

test('the settings name the hosts that the page may reach', () => {
  // Port 8443 stays while path and query go, `{s}` becomes `*`, and `staging` gives no host.
  const policy = contentPolicy({
    VITE_STAGING_LOGIN_US: 'https://login.example:8443/api?x=1',
    VITE_TILES_URL: 'https://{s}.tiles.example/{z}/{x}/{y}.png',
    VITE_ENVIRONMENT: 'staging',
    OTHER: 'https://other.example',
  })
  expect(policy).toMatch(/connect-src [^;]*https:\/\/login\.example:8443 https:\/\/\*\.tiles\.example;/)
  expect(policy).not.toContain('other.example')
})
