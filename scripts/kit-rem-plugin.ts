import type { Plugin } from 'vite'

const KIT = /node_modules\/@ionic\/(core|react)\//

/** The page's root font is 8 px, the mobile kit's sizes are made for 16 px: each of its rem values counts double. */
export function doubleRems(code: string): string {
  return code.replace(/(\d*\.?\d+)rem\b/g, (_, size: string) => `${Number(size) * 2}rem`)
}

export function kitRemPlugin(): Plugin {
  return {
    name: 'kit-rem',
    enforce: 'pre',
    transform: {
      filter: { id: KIT },
      handler: (code) => (code.includes('rem') ? { code: doubleRems(code), map: null } : null),
    },
  }
}
