import { expect, test } from 'vitest'
import { contentPolicy } from './content-policy-plugin'

test('the settings name the hosts that the page may reach', () => {
  const policy = contentPolicy({
    VITE_STAGING_LOGIN_US: 'https://login.example:8443/api?x=1',
    VITE_TILES_URL: 'https://{s}.tiles.example/{z}/{x}/{y}.png',
    VITE_ENVIRONMENT: 'staging',
    OTHER: 'https://other.example',
  })
  expect(policy).toMatch(/connect-src [^;]*https:\/\/login\.example:8443 https:\/\/\*\.tiles\.example;/)
  expect(policy).not.toContain('other.example')
  expect(/script-src ([^;]*);/.exec(policy)?.[1]).toBe("'self' 'wasm-unsafe-eval'")
})
