import { lazyComponent } from '../../shell/controls/lazyComponent'
import { downloadWithRetries } from '../../shell/hooks/scheduling'
import { signInRedirect } from './signInRedirect'

/** Few visits start with a sign-in link. Its code is loaded at once, so that it also works if the connection is lost. */
const loadLinkVisit = () => import('./linkVisit')

export const ACCOUNT_SWITCH_DIALOG = lazyComponent(() => loadLinkVisit().then((m) => m.AccountSwitchDialog))
export const LINK_PROGRESS = lazyComponent(() => loadLinkVisit().then((m) => m.LinkProgress))
export const NEW_PASSWORD_FORM = lazyComponent(() => loadLinkVisit().then((m) => m.NewPasswordForm))

/** Completes the sign-in if a sign-in provider or an e-mail link has opened this page. */
export async function completeSignInLink(): Promise<void> {
  if (signInRedirect.read().kind === 'none') return
  const { openSignInLink } = await downloadWithRetries(loadLinkVisit)
  // The components are part of the first render, so that other dialogs wait for the question about another account.
  await Promise.all([ACCOUNT_SWITCH_DIALOG, LINK_PROGRESS, NEW_PASSWORD_FORM].map(({ load }) => load()))
  await openSignInLink()
}
