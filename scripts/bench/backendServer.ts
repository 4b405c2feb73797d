// Runs the backend for `npm run bench backend`. A process of its own, because the simulated players must not use the
// backend's processor time.
import { createServer } from 'node:http'
import { createBackend } from '../../server/backend/backend'

const from = performance.now()
const backend = await createBackend({ dataDir: process.argv[2] ?? '' })
const startMs = performance.now() - from
const web = createServer((request, response) => {
  const { user, system } = process.cpuUsage()
  if (request.url === '/processor-time') response.end(String((user + system) / 1000))
  else backend.handle(request, response)
})
web.listen(0, '127.0.0.1', () => {
  const address = web.address()
  const port = typeof address === 'object' ? address?.port : undefined
  process.stdout.write(`${JSON.stringify({ ready: true, port, startMs })}\n`)
})
process.on('SIGTERM', async () => {
  await backend.close()
  process.exit(0)
})
