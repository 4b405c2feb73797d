import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { APP_CALLBACK_URL } from '../../src/accounts/oauth/redirectUrls'
import { compressFiles } from './compressFiles'

const ROOT = join(import.meta.dirname, '../..')
const readJson = (file: string) => JSON.parse(readFileSync(join(ROOT, file), 'utf8'))

test('only the build for the phone app has no compressed files, which Android cannot package', () => {
  const { scripts } = readJson('package.json')
  const isCompressed = (mode: string) => {
    const { apply } = compressFiles()
    return typeof apply === 'function' ? apply({}, { command: 'build', mode }) : apply === 'build'
  }
  const mode = /--mode (\S+)/.exec(scripts['build:app'])?.[1] ?? ''
  expect([isCompressed('production'), isCompressed(mode)]).toEqual([true, false])
})

test('sign-ins return to the package id with which the phone app is built', () => {
  expect(APP_CALLBACK_URL).toBe(`${readJson('capacitor.config.json').appId}://auth/callback`)
})
