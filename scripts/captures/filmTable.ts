import { execFileSync, spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { playUntil } from './player'

const SECONDS = 10

/** Records ten seconds of play without sound. Each frame is shown for as long as in the browser. */
export async function filmTable(page: Page, file: string): Promise<void> {
  if (spawnSync('ffmpeg', ['-version']).error) return console.log(`No ffmpeg here: ${file} stays as it is`)
  const folder = mkdtempSync(join(tmpdir(), 'velmora-film-'))
  const times: number[] = []
  const devtools = await page.context().newCDPSession(page)
  devtools.on('Page.screencastFrame', ({ data, metadata, sessionId }) => {
    writeFileSync(join(folder, `${times.length}.jpg`), data, 'base64')
    times.push(metadata.timestamp ?? Date.now() / 1000)
    void devtools.send('Page.screencastFrameAck', { sessionId })
  })
  await devtools.send('Page.startScreencast', { format: 'jpeg', quality: 90, maxWidth: 1280, maxHeight: 720 })
  const end = Date.now() + SECONDS * 1000
  await playUntil(page, async () => Date.now() > end)
  await devtools.send('Page.stopScreencast')

  const list = times.map((time, i) => `file '${i}.jpg'\nduration ${((times[i + 1] ?? time + 0.1) - time).toFixed(4)}`)
  writeFileSync(join(folder, 'list.txt'), `${list.join('\n')}\n`)
  const input = ['-f', 'concat', '-i', join(folder, 'list.txt'), '-t', String(SECONDS)]
  const videoOptions = [
    '-vf',
    'scale=1280:720,fps=24,format=yuv420p',
    '-c:v',
    'libx264',
    '-preset',
    'slow',
    '-crf',
    '27',
  ]
  execFileSync('ffmpeg', [
    '-y',
    '-loglevel',
    'error',
    ...input,
    ...videoOptions,
    '-an',
    '-movflags',
    '+faststart',
    file,
  ])
  rmSync(folder, { recursive: true })
  console.log(`${file}: ${times.length} pictures`)
}
