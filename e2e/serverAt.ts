import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { openKeys } from '../server/backend/auth/keys'

type DatedServer = {
  address: string
  /** Opens what only the service may do. */
  serviceKey: string
  stop(): Promise<void>
}

/**
 * The same build on a server of its own, where it is the given time for page, backend and tables alike. For dated events;
 * give the address to `page.goto`, or to a context as its `baseURL`. Further words go to the server.
 */
export async function startServerAt(now: string, ...words: string[]): Promise<DatedServer> {
  const dataDir = await mkdtemp(join(tmpdir(), 'velmora-dated-'))
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts', ...words], {
    env: {
      ...process.env,
      APP_NOW: now,
      PORT: '0',
      GAME_PORT: '0',
      DATA_DIR: dataDir,
      DIST_DIR: join(process.env.E2E_FOLDER ?? '', 'dist'),
    },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  const closed = new Promise<void>((done) => server.once('close', () => done()))
  const address = await new Promise<string>((found, failed) => {
    let printed = ''
    server.stdout.on('data', (text) => {
      printed += text
      const [ready] = /http:\/\/localhost:\d+/.exec(printed) ?? []
      if (ready) found(ready)
    })
    closed.then(() => failed(new Error(`The dated server did not start: ${printed}`)))
  })
  return {
    address,
    serviceKey: (await openKeys(dataDir)).serviceKey,
    async stop() {
      server.kill()
      await closed
      await rm(dataDir, { recursive: true })
    },
  }
}
