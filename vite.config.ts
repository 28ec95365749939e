import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'
import { contentPolicyPlugin } from './scripts/content-policy-plugin.ts'
import { kitRemPlugin } from './scripts/kit-rem-plugin.ts'
import { kitSplitPlugin } from './scripts/kit-split-plugin.ts'
import { LICENCES, licencesPlugin } from './scripts/licences-plugin.ts'
import { manifestPlugin } from './scripts/manifest-plugin.ts'
import { settingsPlugin } from './scripts/settings-plugin.ts'

const tests = (ending: string) => `{src,api,local-platform,scripts}/**/*.test.${ending}`

export default defineConfig({
  plugins: [
    settingsPlugin(),
    react(),
    kitRemPlugin(),
    kitSplitPlugin(),
    contentPolicyPlugin(),
    licencesPlugin(),
    manifestPlugin(),
  ],
  resolve: { tsconfigPaths: true },
  server: { host: '127.0.0.1' },
  // The bare name serves scripts and styles: the page may open under any path of a web view.
  base: './',
  build: {
    // The oldest iOS that the README names.
    target: ['es2022', 'safari17'],
    assetsInlineLimit: 0,
    // One small file: a screen's look never comes after the screen.
    cssCodeSplit: false,
    chunkSizeWarningLimit: 2000,
    license: { fileName: LICENCES },
    rolldownOptions: {
      input: { index: 'index.html', libraries: 'src/app/libraries.ts', kit: 'src/app/kit.ts' },
      // Else the file would be empty: nobody asks it for anything by name.
      preserveEntrySignatures: 'allow-extension',
      // The mobile kit doesn't say that an element nobody uses can be left out.
      treeshake: {
        moduleSideEffects: [{ test: /node_modules\/@ionic\/(core|react)\/.*\.js$/, sideEffects: false }],
      },
    },
  },
  // The kit's texts are also doubled where development bundles the packages beforehand.
  optimizeDeps: { rolldownOptions: { plugins: [kitRemPlugin()] } },
  test: {
    // The names stand beside what fails, where "window is not defined" alone would not tell why.
    projects: [
      {
        extends: true,
        test: { name: 'no page: .test.tsx has one', environment: 'node', include: [tests('ts')] },
      },
      { extends: true, test: { name: 'page', environment: 'jsdom', include: [tests('tsx')] } },
    ],
    setupFiles: ['scripts/unit-setup.ts'],
    restoreMocks: true,
    // Many start the whole local platform: on a busy machine that takes its time.
    testTimeout: 5 * 60_000,
    hookTimeout: 5 * 60_000,
    unstubGlobals: true,
  },
})
