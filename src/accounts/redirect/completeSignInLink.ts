import { lazyComponent } from '../../shell/controls/lazyComponent'
import { downloadWithRetries } from '../../shell/hooks/scheduling'
import { parseSignInLink } from './signInLink'
import { signInRedirect } from './signInRedirect'

/** Few visits start with a sign-in link. Its code is loaded at once, so that it also works if the connection is lost. */
const loadLinkVisit = () => import('./linkVisit')

export const ACCOUNT_SWITCH_DIALOG = lazyComponent(() => loadLinkVisit().then((m) => m.AccountSwitchDialog))
export const LINK_PROGRESS = lazyComponent(() => loadLinkVisit().then((m) => m.LinkProgress))
export const EMAIL_LINK_FORM = lazyComponent(() => loadLinkVisit().then((m) => m.EmailLinkForm))

/** Completes the sign-in if a sign-in provider or an e-mail link has opened this page. */
export async function completeSignInLink(): Promise<void> {
  // If an e-mail link is opened in a tab that already shows this page, only the fragment of the URL changes.
  window.addEventListener('hashchange', () => {
    if (parseSignInLink(new URL(window.location.href))) window.location.reload()
  })
  if (signInRedirect.read().kind === 'none') return
  const { openSignInLink } = await downloadWithRetries(loadLinkVisit)
  // The components are part of the first render, so that other dialogs wait for the question about another account.
  await Promise.all([ACCOUNT_SWITCH_DIALOG, LINK_PROGRESS, EMAIL_LINK_FORM].map(({ load }) => load()))
  await openSignInLink()
}
