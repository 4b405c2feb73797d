/**
 * Gives an account access to the operator pages. The server has to be running.
 *   npm run tester someone@example.com
 *   npm run tester someone@example.com closed     adds the account to the closed test instead
 */
import { LOCAL_SITE, requestAsService, runCommand } from './serviceBackend'

const [email, group = 'internal'] = process.argv.slice(2)
const { VITE_BACKEND_URL, VITE_MAIN_HOST } = process.env
/** The URL of the website. A hosted backend has a different domain than the website. */
const site = VITE_BACKEND_URL ? VITE_MAIN_HOST && `https://${VITE_MAIN_HOST}` : LOCAL_SITE

const ERROR_TEXTS: Readonly<Record<string, string>> = {
  no_account: `Nobody has signed up as ${email} yet.`,
  no_such_group: 'The groups are "internal" and "closed".',
}

runCommand(async () => {
  if (!email) throw new Error('usage: npm run tester <e-mail> [internal | closed]')
  const { ok, reason } = await requestAsService('POST', 'rest/v1/rpc/server_add_tester_v1', {
    p_email: email,
    p_group: group,
  })
  if (!ok) throw new Error(ERROR_TEXTS[reason] ?? reason)
  return group === 'closed'
    ? `${email} is in the closed test.`
    : `${email} may open ${site ?? ''}/founder after signing in.`
})
