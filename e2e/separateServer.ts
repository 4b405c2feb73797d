import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { openKeys } from '../server/backend/auth/keys'

type SeparateServer = {
  url: string
  /** Key for requests with all permissions. */
  serviceKey: string
  /**
   * Kills the server without a clean shutdown and starts it again with the same data and URL. `changes` are added to
   * its settings.
   */
  killAndRestart(changes?: Environment): Promise<void>
  stop(): Promise<void>
}

type Environment = Record<string, string>

/** `npm test` deletes this folder at the end, also if a test fails or is stopped. */
const testFolder = process.env.E2E_FOLDER ?? ''

const NODE_OPTIONS = ['--import', 'tsx', '--import', './e2e/sameCards.mjs']

/** Starts a server and waits until it has printed its address, which is a URL or only a port. */
async function launch(env: Environment, args: string[], script = 'main.ts', addressPattern = /http:\/\/localhost:\d+/) {
  const server = spawn(process.execPath, [...NODE_OPTIONS, `server/${script}`, ...args], {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  // A failed test does not stop its server, so the server is killed when the test process exits.
  process.once('exit', () => server.kill())
  const serverClosed = new Promise<void>((resolve) => server.once('close', () => resolve()))
  const address = await new Promise<string>((resolve, reject) => {
    let output = ''
    server.stdout.on('data', (text) => {
      output += text
      const [ready] = addressPattern.exec(output) ?? []
      if (ready) resolve(ready)
    })
    serverClosed.then(() => reject(new Error(`The server did not start: ${output}`)))
  })
  return {
    address,
    async end(signal: 'SIGTERM' | 'SIGKILL') {
      server.kill(signal)
      await serverClosed
    },
  }
}

/**
 * Starts a separate server for the current build. Pass its URL to `page.goto`, or as `baseURL` to a browser context.
 * The remaining parameters are command-line arguments of the server.
 */
export async function startSeparateServer(settings: Environment, ...args: string[]): Promise<SeparateServer> {
  const dataDir = await mkdtemp(join(testFolder, 'server-'))
  const folderSettings = { DATA_DIR: dataDir, DIST_DIR: join(testFolder, 'dist') }
  let server = await launch({ ...folderSettings, PORT: '0', GAME_PORT: '0', ...settings }, args)
  const { address: url } = server
  return {
    url,
    serviceKey: (await openKeys(dataDir)).serviceKey,
    async killAndRestart(changes) {
      const { wsUrl }: { wsUrl: string } = await (await fetch(`${url}/ws-config.json`)).json()
      await server.end('SIGKILL')
      const ports = { PORT: new URL(url).port, GAME_PORT: new URL(wsUrl).port }
      server = await launch({ ...folderSettings, ...settings, ...ports, ...changes }, [])
    },
    async stop() {
      await server.end('SIGTERM')
      await rm(dataDir, { recursive: true })
    },
  }
}

/**
 * Starts a separate game server that uses the backend of another server, as in production. It can be killed on its own.
 */
export async function startGameServer({ url, serviceKey }: SeparateServer) {
  const folder = await mkdtemp(join(testFolder, 'tables-'))
  const backend = { VITE_BACKEND_URL: `${url}/backend`, BACKEND_SERVICE_KEY: serviceKey }
  const open = (port: string) => {
    const env = { DATA_DIR: folder, GAME_PORT: port, ...backend }
    return launch(env, [], 'gameOnly.ts', /(?<=port )\d+/)
  }
  let server = await open('0')
  const port = server.address
  return {
    port: Number(port),
    kill: () => server.end('SIGKILL'),
    async startAgain() {
      server = await open(port)
    },
    async stop() {
      await server.end('SIGTERM')
      await rm(folder, { recursive: true })
    },
  }
}

/**
 * Starts a server for tests of tournament events, which have a fixed date. `now` sets the clock of the server and of
 * its pages.
 */
export const startServerAtTime = (now: string, ...args: string[]) => startSeparateServer({ APP_NOW: now }, ...args)
