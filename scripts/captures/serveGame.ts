import { execFileSync, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const findFreePort = () =>
  new Promise<string>((resolve) => {
    const temporaryServer = createServer().listen(0, '127.0.0.1', () => {
      const address = temporaryServer.address()
      temporaryServer.close(() => resolve(String(typeof address === 'object' && address?.port)))
    })
  })

/** Builds the game and starts it with an empty database. `stop` ends the server. */
export async function serveGame(): Promise<{ url: string; stop: () => void }> {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-captures-'))
  const [PORT, GAME_PORT] = [await findFreePort(), await findFreePort()]
  const env = {
    ...process.env,
    VITE_LOCAL_BACKEND: '1',
    VITE_FAST_MATCHES: '1',
    PORT,
    GAME_PORT,
    DIST_DIR: join(folder, 'dist'),
    DATA_DIR: join(folder, 'data'),
  }
  execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'], {
    env,
    stdio: 'inherit',
  })
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env,
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  await new Promise<void>((resolve, reject) => {
    server.stdout.on('data', (text) => String(text).includes('is ready') && resolve())
    server.on('exit', () => reject(new Error('The game did not start')))
  })
  return {
    url: `http://localhost:${PORT}`,
    stop() {
      server.on('exit', () => rmSync(folder, { recursive: true, force: true }))
      server.kill()
    },
  }
}
