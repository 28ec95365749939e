import type { Plugin } from 'vite'

type Settings = Record<string, string | undefined>

/** "https://{s}.tiles.example/{z}.png" → "https://*.tiles.example"; a setting can name several, with spaces between. */
const hostsIn = (value: string | undefined): string[] =>
  (value ?? '')
    .split(/\s+/)
    .flatMap((address) => /^https?:\/\/[^/?#]+/.exec(address)?.[0].replaceAll(/\{\w+\}/g, '*') ?? [])

/**
 * What the page may load: its own files, and the hosts that the build's settings name. Signed addresses name hosts of
 * their own, so that files may come from and go to any, unless the settings tell where they lie.
 */
export function contentPolicy(settings: Settings): string {
  const hosts = (names: RegExp) => [
    ...new Set(
      Object.entries(settings)
        .filter(([name]) => names.test(name))
        .flatMap(([, value]) => hostsIn(value)),
    ),
  ]
  const named = hosts(/^VITE_/)
  const files = hosts(/^VITE_STORAGE_URL$/).length > 0 ? [] : ['https:']
  const policy = {
    'default-src': ["'self'"],
    // WebAssembly reads QR codes. The BIM viewer is a script of its maker's.
    'script-src': ["'self'", "'wasm-unsafe-eval'", ...hosts(/^VITE_BIM/)],
    // Both interface kits write styles into the page.
    'style-src': ["'self'", "'unsafe-inline'", ...hosts(/^VITE_BIM/)],
    'connect-src': ["'self'", 'data:', 'blob:', ...files, ...named],
    'img-src': ["'self'", 'data:', 'blob:', 'https:', ...named],
    'media-src': ["'self'", 'blob:', 'https:'],
    'font-src': ["'self'", 'data:'],
    'worker-src': ["'self'", 'blob:'],
    'frame-src': ["'self'", 'blob:', ...named],
    'object-src': ["'none'"],
    'base-uri': ["'self'"],
    'form-action': ["'self'"],
  }
  return Object.entries(policy)
    .map(([directive, sources]) => `${directive} ${sources.join(' ')}`)
    .join('; ')
}

/** Only in the build: development needs scripts in the page. */
export function contentPolicyPlugin(): Plugin {
  let settings: Settings = {}
  return {
    name: 'content-policy',
    apply: 'build',
    configResolved: ({ env }) => {
      settings = env
    },
    transformIndexHtml: () => [
      {
        tag: 'meta',
        attrs: { 'http-equiv': 'Content-Security-Policy', content: contentPolicy(settings) },
        injectTo: 'head-prepend',
      },
    ],
  }
}
