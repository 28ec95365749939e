/*
 * Feeds the `order` rule single imports from invented files and expects one report for each that
 * reaches up, whether static, type-only, dynamic or a re-export. A file in an unlisted room is
 * reported even when its import would be fine.
 */
import { resolve } from 'node:path'
import { RuleTester } from 'oxlint/plugins-dev'
import { describe, it } from 'vitest'
import { order } from './rooms.js'

RuleTester.describe = describe
RuleTester.it = it

/**
 * The rule finds a file's room by its path from the project's folder, so the name must be
 * absolute.
 */
const inFile = (filename: string, code: string) => ({ filename: resolve(filename), code })

new RuleTester().run('the order of the rooms', order, {
  valid: [
    inFile('src/home/a.ts', "import { b } from '#/dailylog/b'"),
    inFile('src/home/a.ts', "import { b } from './b'; import { c } from 'luxon'"),
    inFile('src/util/a.ts', "import { version } from '../../package.json'"),
  ],
  invalid: [
    inFile('src/dailylog/a.ts', "import { b } from '#/home/b'"),
    inFile('src/offline/queue/a.ts', "import type { B } from '../../data/b'"),
    inFile('src/data/a.ts', "export * from '#/auth/b'"),
    inFile('src/home/a.ts', "const b = () => import('#/testing/b')"),
    inFile('src/home/a.ts', "import { b } from '../../local-platform'"),
    inFile('src/newroom/a.ts', "import { b } from '#/util/b'"),
  ].map((test) => ({ ...test, errors: 1 })),
})
