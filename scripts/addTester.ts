/**
 * Gives an account access to the operator pages. The server has to be running.
 *   npm run tester someone@example.com
 *   npm run tester someone@example.com closed     adds the account to the closed test instead
 */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'

const [email, group = 'internal'] = process.argv.slice(2)
const { VITE_BACKEND_URL, VITE_MAIN_HOST, BACKEND_SERVICE_KEY, PORT = '3040', DATA_DIR = '.data' } = process.env
const localSite = `http://localhost:${PORT}`
const backend = VITE_BACKEND_URL || `${localSite}/backend`
/** The URL of the website. A hosted backend has a different domain than the website. */
const site = VITE_BACKEND_URL ? VITE_MAIN_HOST && `https://${VITE_MAIN_HOST}` : localSite

const ERROR_TEXTS: Readonly<Record<string, string>> = {
  no_account: `Nobody has signed up as ${email} yet.`,
  no_such_group: 'The groups are "internal" and "closed".',
}

async function serviceKey(): Promise<string> {
  if (BACKEND_SERVICE_KEY) return BACKEND_SERVICE_KEY
  const keys: { serviceKey: string } = JSON.parse(await readFile(join(DATA_DIR, 'keys.json'), 'utf8'))
  return keys.serviceKey
}

async function addTester(): Promise<string> {
  if (!email) return 'usage: npm run tester <e-mail> [internal | closed]'
  if (VITE_BACKEND_URL && !BACKEND_SERVICE_KEY)
    return 'Set BACKEND_SERVICE_KEY to the service key of the hosted backend.'
  const key = await serviceKey()
  const response = await fetch(`${backend}/rest/v1/rpc/server_add_tester_v1`, {
    method: 'POST',
    headers: { apikey: key, authorization: `Bearer ${key}`, 'content-type': 'application/json' },
    body: JSON.stringify({ p_email: email, p_group: group }),
  })
  const { ok, reason, message } = await response.json()
  return ok ? '' : (ERROR_TEXTS[reason] ?? message ?? `The backend answered ${response.status}.`)
}

const failure = await addTester().catch(
  (cause: unknown) =>
    `No answer from ${backend}. Is the server running? (${cause instanceof Error ? cause.message : cause})`,
)
if (failure) {
  console.error(failure)
  process.exit(1)
}
console.log(
  group === 'closed' ? `${email} is in the closed test.` : `${email} may open ${site ?? ''}/founder after signing in.`,
)
