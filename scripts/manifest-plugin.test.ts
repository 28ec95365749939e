/*
 * Lists a small temporary folder with `listAssets` and compares the whole result, so paths, sizes
 * and digests must all agree.
 */
import { mkdtemp, mkdir, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { listAssets } from './manifest-plugin'

test('every file of a build with its size and digest', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'assets-'))
  await mkdir(join(folder, 'assets'))
  await writeFile(join(folder, 'assets/a.js'), 'abc')
  await writeFile(join(folder, 'index.html'), '')
  // The order counts: paths are sorted, so `assets/a.js` comes before `index.html`, with 3 bytes
  // for `abc`.
  expect(await listAssets(folder)).toEqual([
    {
      href: 'assets/a.js',
      size: 3,
      integrity: 'sha256-ungWv48Bz+pBQUDeXa4iI7ADYaOWF3qctBD/YfIAFa0=',
    },
    { href: 'index.html', size: 0, integrity: 'sha256-47DEQpj8HBSa+/TImW+5JCeuQeRkm5NMpJWZG3hSuFU=' },
  ])
  await rm(folder, { recursive: true })
})
