import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { parseKeys } from '../server/backend/auth/keys'
import { dataDir, hostedBackendUrl, hostedServiceKey, port } from '../server/serverSettings'
import { hasErrorCode } from '../server/startupError'

const hostedUrl = hostedBackendUrl()

export const LOCAL_SITE = `http://localhost:${port}`
const backend = hostedUrl ?? `${LOCAL_SITE}/backend`

async function readServiceKey(): Promise<string> {
  if (hostedUrl) {
    const serviceKey = hostedServiceKey()
    if (serviceKey) return serviceKey
    throw new Error('Set BACKEND_SERVICE_KEY to the service key of the hosted backend.')
  }
  const path = join(dataDir, 'keys.json')
  const text = await readFile(path, 'utf8').catch((cause: unknown) => {
    throw new Error(
      hasErrorCode(cause, 'ENOENT')
        ? `There is no local backend in ${dataDir}. For a hosted one, set VITE_BACKEND_URL and BACKEND_SERVICE_KEY.`
        : `You may not read ${path}. Run this command as the user who runs the server.`,
    )
  })
  const keys = parseKeys(text)
  if (!keys)
    throw new Error(`${path} is damaged. Restart the server to get new keys. All players then have to sign in again.`)
  return keys.serviceKey
}

/** Sends a request with the rights of the service, and returns the response. Throws an error text for operators. */
export async function requestAsService(method: 'POST' | 'DELETE', path: string, body: object) {
  const key = await readServiceKey()
  const response = await fetch(`${backend}/${path}`, {
    method,
    headers: { apikey: key, authorization: `Bearer ${key}`, 'content-type': 'application/json' },
    body: JSON.stringify(body),
  }).catch((cause: Error) => {
    throw new Error(`No answer from ${backend}. Is the server running? (${cause.message})`)
  })
  const result = await response.json().catch(() => {
    throw new Error(`${backend} does not work, or is not the URL of a backend. It answered ${response.status}.`)
  })
  if (!response.ok) throw new Error(result.message ?? `The backend answered ${response.status}.`)
  return result
}

/** Runs a command. If it throws, only the message is printed. */
export function runCommand(command: () => Promise<string>) {
  command().then(console.log, (error: Error) => {
    console.error(error.message)
    process.exitCode = 1
  })
}
