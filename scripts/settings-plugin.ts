import type { Plugin } from 'vite'
import { settingNames } from '../src/util/settings.ts'

const known = new Set<string>(settingNames)

/** Else the page would carry every variable of its maker's environment that begins with VITE_. */
export function settingsPlugin(): Plugin {
  return {
    name: 'settings',
    enforce: 'pre',
    configResolved({ env }) {
      for (const name of Object.keys(env)) if (name.startsWith('VITE_') && !known.has(name)) delete env[name]
    },
  }
}
