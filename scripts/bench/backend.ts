/*
 * Starts `backendServer.ts` twice on one data folder, signs up the players on the second server,
 * then sends each procedure in rounds and turns the durations into lines of text. The server runs
 * as a child process, so its processor time is kept apart from that of the simulated players and
 * is asked for over HTTP. Both servers use the same folder, so the first has to end before the
 * second starts.
 */
import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { Agent, request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const PLAYERS = 50
const PROCEDURES = ['get_daily_claim_status_v1', 'init_signed_in_wallet_v1']
const ROUNDS = 40
/** Node optimises the backend's code while it runs, so the same requests are measured twice. */
const PHASES = ['just started', 'warm']

/** Measures the start of the local backend, and its response times when fifty players send requests at once. */
export async function benchBackend(): Promise<string[]> {
  const dataDir = await mkdtemp(join(tmpdir(), 'bench-backend-'))
  const firstServer = await startServer(dataDir)
  await firstServer.stop()
  const { port, startMs, stop } = await startServer(dataDir)
  // Connections are reused between rounds, so later response times do not include opening a new
  // one.
  const agent = new Agent({ keepAlive: true })

  const post = (path: string, token: string, body: unknown) =>
    new Promise<string>((resolve, reject) => {
      const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' }
      const clientRequest = request({ agent, port, path: `/backend/${path}`, method: 'POST', headers }, (response) => {
        let text = ''
        response.on('data', (chunk) => {
          text += chunk
        })
        // Any status other than 200 rejects with the response text, which ends the whole
        // benchmark.
        response.on('end', () => (response.statusCode === 200 ? resolve(text) : reject(new Error(text))))
      })
      clientRequest.on('error', reject)
      clientRequest.end(JSON.stringify(body))
    })

  const processorTime = async () => Number(await (await fetch(`http://127.0.0.1:${port}/processor-time`)).text())

  try {
    const tokens: string[] = []
    for (let n = 0; n < PLAYERS; n += 1) {
      const account = { email: `bench${n}@example.com`, password: 'long enough' }
      tokens.push(JSON.parse(await post('auth/v1/signup', 'local', account)).access_token)
    }
    const lines = [`backend: first start ${firstServer.startMs.toFixed(0)} ms, later ones ${startMs.toFixed(0)} ms`]
    // The phase is the outer loop: both procedures run once as `just started` before either is
    // repeated as `warm`.
    const calls = PHASES.flatMap((phase) => PROCEDURES.map((name) => ({ phase, name })))
    for (const { phase, name } of calls) {
      const durations: number[] = []
      const ask = async (token: string) => {
        const from = performance.now()
        await post(`rest/v1/rpc/${name}`, token, {})
        return performance.now() - from
      }
      const before = await processorTime()
      // A round starts only after all players have their answers, so at most 50 requests are open.
      // With 40 rounds, each line rests on 2000 durations.
      for (let round = 0; round < ROUNDS; round += 1) durations.push(...(await Promise.all(tokens.map(ask))))
      // Processor time per request is more reliable than response times while the machine is busy with other programs.
      const cpuMsPerRequest = ((await processorTime()) - before) / durations.length
      durations.sort((a, b) => a - b)
      // Relies on the ascending sort above. With 2000 durations, 0.95 gives index floor(0.95 ×
      // 1999) = 1899.
      const percentile = (share: number) => (durations[Math.floor(share * (durations.length - 1))] ?? 0).toFixed(1)
      lines.push(
        `backend ${phase}, ${PLAYERS} players at once, ${name}: median ${percentile(0.5)} ms, 95 % ${percentile(0.95)} ms; ${cpuMsPerRequest.toFixed(2)} ms of processor time a call`,
      )
    }
    return lines
  } finally {
    agent.destroy()
    // Waits until the process has ended, so that the folder is no longer in use when it is
    // deleted.
    await stop()
    await rm(dataDir, { recursive: true })
  }
}

async function startServer(dataDir: string): Promise<{ port: number; startMs: number; stop: () => Promise<void> }> {
  const script = fileURLToPath(new URL('backendServer.ts', import.meta.url))
  const child = spawn(process.execPath, ['--import', 'tsx', script, dataDir], { stdio: ['ignore', 'pipe', 'inherit'] })
  // Listening from the start lets `stop` resolve even if the process has already ended by the time
  // it is called.
  const ended = new Promise<void>((resolve) => child.on('close', () => resolve()))
  const stop = () => {
    child.kill()
    return ended
  }
  const { port, startMs } = await new Promise<{ port: number; startMs: number }>((resolve, reject) => {
    let output = ''
    child.stdout.on('data', (chunk) => {
      output += chunk
      // Output can arrive in pieces, so it is collected and searched again after each one. The
      // closing brace shows that the line is complete enough to parse.
      const line = output.split('\n').find((text) => text.startsWith('{"ready"') && text.endsWith('}'))
      if (line) resolve(JSON.parse(line))
    })
    // Rejects if the process ends before it is ready. After a successful start this has no effect,
    // because the promise is already settled.
    child.on('close', () => reject(new Error(`The backend did not start: ${output}`)))
  })
  return { port, startMs, stop }
}
