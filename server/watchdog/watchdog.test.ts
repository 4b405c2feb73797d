/*
 * Runs `blockMainThread.ts` as a separate process, because the watchdog kills the whole process
 * that it watches, and compares the signal and the error output with each case.
 */
import { spawn } from 'node:child_process'
import { fileURLToPath } from 'node:url'
import { expect, it, onTestFinished } from 'vitest'

const script = fileURLToPath(new URL('blockMainThread.ts', import.meta.url))

it.each([
  [
    'ends a server that stands still for ever, and says so',
    'for ever',
    'SIGKILL',
    /stood still for 2 seconds.* MB left/,
  ],
  ['leaves one alone that is busy now and then, and lets it end', 'now and then', null, /^$/],
])('%s', async (_, how, signal, words) => {
  const child = spawn(process.execPath, ['--import', 'tsx', script, how], { stdio: ['ignore', 'inherit', 'pipe'] })
  // A test that fails early would otherwise leave the child that blocks for ever running.
  onTestFinished(() => void child.kill('SIGKILL'))
  let output = ''
  child.stderr.on('data', (chunk) => {
    output += chunk
  })
  // `close` comes after the output streams have ended, so `output` is complete here.
  expect(await new Promise((resolve) => child.on('close', (_code, signalName) => resolve(signalName)))).toBe(signal)
  expect(output).toMatch(words)
})
