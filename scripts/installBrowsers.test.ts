import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { chromium } from '@playwright/test'
import { expect, it, onTestFinished } from 'vitest'

const WEBKIT = ['webkit2gtk-driver', 'xvfb', 'xauth']
const DEBIAN = ['chromium', 'chromium-headless-shell', ...WEBKIT]
const PROGRAMS = { 'webkit2gtk-driver': 'WebKitWebDriver', xvfb: 'xvfb-run' }

type Machine = {
  root?: boolean
  programs?: string[]
  brokenPrograms?: string[]
  packages?: string[]
  offline?: boolean
}

/** Runs `installBrowsers` with programs that only write down how they are called. Returns these calls and the output. */
function installOn({ root, programs = [], brokenPrograms = [], packages, offline }: Machine) {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-browsers-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const write = (path: string, lines: string) => {
    mkdirSync(dirname(join(folder, path)), { recursive: true })
    writeFileSync(join(folder, path), lines, { mode: 0o755 })
  }
  for (const name of programs) write(`bin/${name}`, '#!/bin/sh\n')
  for (const name of brokenPrograms) write(`bin/${name}`, '#!/bin/sh\nexit 1\n')
  const fakeProgram = (name: string, body: string) => `#!${process.execPath}
    const { appendFileSync, mkdirSync, writeFileSync } = require('node:fs')
    const args = process.argv.slice(2)
    if (args[0] !== '--simulate') appendFileSync('calls', ['${name}', ...args].join(' ') + '\\n')
    const install = (path) => writeFileSync(path, '#!/bin/sh\\n', { mode: 0o755 })
    ${body}`
  if (packages)
    write(
      'bin/apt-get',
      fakeProgram(
        'apt-get',
        `const name = args.at(-1)
        if (name === 'update') process.exit()
        if (!${JSON.stringify(packages)}.includes(name)) process.exit(100)
        if (args[0] !== '--simulate') install('bin/' + (${JSON.stringify(PROGRAMS)}[name] ?? name))`,
      ),
    )
  const env = { PATH: join(folder, 'bin'), PLAYWRIGHT_BROWSERS_PATH: join(folder, 'browsers') }
  const downloadedBrowser = chromium.executablePath().replace(/^.*?(?=chromium-)/, `${env.PLAYWRIGHT_BROWSERS_PATH}/`)
  write(
    'node_modules/@playwright/test/cli.js',
    fakeProgram(
      'playwright',
      offline
        ? 'process.exit(1)'
        : `mkdirSync(${JSON.stringify(dirname(downloadedBrowser))}, { recursive: true })
          install(${JSON.stringify(downloadedBrowser)})`,
    ),
  )
  write('calls', '')
  const script = `process.getuid = () => ${root ? 0 : 1000}
    const { installBrowsers } = await import(${JSON.stringify(pathToFileURL('scripts/installBrowsers.mjs'))})
    console.log(await installBrowsers())`
  const output = execFileSync(process.execPath, ['--input-type=module', '-e', script], {
    cwd: folder,
    env,
    stdio: 'pipe',
  })
  return {
    calls: readFileSync(join(folder, 'calls'), 'utf8').trim().split('\n'),
    hasBrowser: /true\n$/.test(`${output}`),
  }
}

const aptInstall = (name: string) => `apt-get install -y --no-install-recommends ${name}`

it.runIf(process.platform === 'linux').each<[string, Machine, string[], boolean]>([
  ['Debian, as root', { root: true, packages: DEBIAN }, ['apt-get update', ...DEBIAN.map(aptInstall)], true],
  [
    'Ubuntu, as root, where a program only asks for a snap',
    { root: true, brokenPrograms: ['chromium-browser'], packages: WEBKIT },
    ['apt-get update', ...WEBKIT.map(aptInstall), 'playwright install --with-deps chromium'],
    true,
  ],
  ['another user', { packages: DEBIAN }, ['playwright install chromium'], true],
  ['a machine without a network', { offline: true }, ['playwright install chromium'], false],
  ['a machine with a browser', { programs: ['google-chrome'], packages: DEBIAN }, [''], true],
])('%s', (_, machine, calls, hasBrowser) => {
  expect(installOn(machine)).toEqual({ calls, hasBrowser })
})
