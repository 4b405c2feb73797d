import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'

const ROOT = join(import.meta.dirname, '../..')
const readSource = (file: string) => readFileSync(join(ROOT, file), 'utf8')
const namesIn = (text: string) => text.match(/(?<!\w)VITE_[A-Z_]+/g) ?? []
/** These variables are set by scripts, not by users. */
const SET_BY_SCRIPTS = ['VITE_BUILD_STAMP', 'VITE_FAST_MATCHES', 'VITE_LOCAL_BACKEND']

const codeIn = (folder: string) =>
  readdirSync(join(ROOT, folder), { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\./.test(file))
    .map((file) => readSource(`${folder}/${file}`))

test('.env.example lists exactly the variables that a build reads', () => {
  const code = [...codeIn('src'), ...codeIn('scripts/site'), readSource('vite.config.ts')]
  const settingNames = new Set(code.flatMap(namesIn).filter((name) => !SET_BY_SCRIPTS.includes(name)))
  expect([...new Set(namesIn(readSource('.env.example')))].sort()).toEqual([...settingNames].sort())
})
