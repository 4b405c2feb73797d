import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, it } from 'vitest'
import { forbiddenImport } from './forbiddenImport'

/** Matches static and dynamic imports, re-exports and type imports. */
const IMPORTS = /(?:\bfrom|\bimport|\bimport\()\s*'([^']+)'/g

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((name) => posix.join(folder, name.replaceAll('\\', '/')))
    .filter((name) => /\.tsx?$/.test(name))

function importsOf(file: string): string[] {
  return [...readFileSync(file, 'utf8').matchAll(IMPORTS)].map(([, target]) =>
    target.startsWith('.') ? posix.join(posix.dirname(file), target) : target,
  )
}

it('lets every module import only from its own layer and from those before it', () => {
  const forbiddenImports = [...filesIn('src'), ...filesIn('server')].flatMap((file) =>
    importsOf(file).flatMap((target) => {
      const why = forbiddenImport(file, target)
      return why ? [`${file} imports ${target}. ${why}`] : []
    }),
  )
  expect(forbiddenImports, forbiddenImports.join('\n')).toEqual([])
})

it.each([
  ['src/table/a.ts', 'src/shell/b', true],
  ['src/shell/a.ts', 'src/table/b', false],
  ['src/engine/a.ts', 'src/shell/b', false],
  ['src/engine/a.ts', 'react', false],
  ['src/engine/a.ts', 'src/zoze/rules/b', false],
  ['src/zoze/rules/a.ts', 'src/engine/rules/b', true],
  ['src/zoze/rules/a.ts', 'src/shell/b', false],
  ['src/game29/match/a.ts', 'src/game29/rules/b', true],
  ['src/game29/match/a.ts', 'src/game29/page/b', false],
  ['src/game29/page/a.ts', 'src/shell/b', true],
  ['src/table/a.ts', 'react', true],
  ['src/table/a.ts', 'src/table/pages/B', false],
  ['src/table/pages/A.tsx', 'src/zoze/b', true],
  ['src/table/pages/A.tsx', 'src/table/pages/parts', true],
  ['src/table/pages/A.tsx', 'src/lobby/pages/B', false],
  ['src/table/pages/A.tsx', 'src/app/pages', false],
  ['src/app/pages.ts', 'src/lobby/pages/B', true],
  ['src/cellar/a.ts', 'src/shell/b', false],
  ['server/game/a.ts', 'src/engine/b', true],
  ['server/game/a.ts', 'src/online/b', false],
])('%s → %s: %s', (from, to, isAllowed) => {
  expect(forbiddenImport(from, to) === null).toBe(isAllowed)
})
