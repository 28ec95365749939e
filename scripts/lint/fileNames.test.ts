/*
 * Walks the project's folders and fails when two paths, without their script endings, are the same
 * but for upper and lower case.
 */
import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'

const folders = ['api', 'journeys', 'local-platform', 'public', 'scripts', 'src']

const pathsIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => `${folder}/${path}`)

/** Those that differ in nothing but their case. An import leaves the ending of a script out. */
function findClashes(paths: string[]): string[][] {
  const known = new Map<string, string>()
  return paths
    .map((path) => path.replace(/\.(tsx?|js)$/, ''))
    .flatMap((path) => {
      // A path without a forerunner is compared with itself and gives no clash, and so does
      // `foo.ts` beside `foo.tsx`. `a/foo.css` keeps its ending and stays apart.
      const other = known.get(path.toLowerCase()) ?? path
      known.set(path.toLowerCase(), path)
      return other === path ? [] : [[other, path]]
    })
}

test('no two names in a folder differ only in their case: many disks and imports hold them for one', () => {
  expect(findClashes(['a/Foo.tsx', 'a/foo.ts', 'a/foo.css', 'b/foo.ts'])).toEqual([['a/Foo', 'a/foo']])
  expect(findClashes(folders.flatMap(pathsIn))).toEqual([])
})
