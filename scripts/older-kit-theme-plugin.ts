import type { Plugin } from 'vite'

/** Loads the older kit's theme with every file of the app that uses the kit, and with no other. */
export function olderKitThemePlugin(): Plugin {
  return {
    name: 'older-kit-theme',
    // Development looks for packages before it sees the line added below.
    config: () => ({ optimizeDeps: { include: ['@mui/material/styles'] } }),
    transform: {
      filter: { id: /\/src\/(?!foundation\/theme\/).*\.tsx?$/, code: /from ["']@mui\/material/ },
      handler: (code) => ({ code: `${code}\nimport '#/foundation/theme/olderKitTheme'`, map: null }),
    },
  }
}
