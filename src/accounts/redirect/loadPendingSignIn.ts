import { lazyComponent } from '../../shell/controls/lazyComponent'
import { downloadWithRetries } from '../../shell/hooks/scheduling'
import { pendingSignIn } from './pendingSignIn'
import { parseSignInParams } from './signInParams'

/** Few visits start with a sign-in. The code is loaded at once, so that it also works if the connection is lost. */
const loadBundle = () => import('./pendingSignInBundle')

export const ACCOUNT_SWITCH_DIALOG = lazyComponent(() => loadBundle().then((m) => m.AccountSwitchDialog))
export const LINK_PROGRESS = lazyComponent(() => loadBundle().then((m) => m.LinkProgress))
export const EMAIL_LINK_FORM = lazyComponent(() => loadBundle().then((m) => m.EmailLinkForm))

/** Loads and runs the sign-in if a provider or an e-mail link has opened this page. */
export async function loadPendingSignIn(): Promise<void> {
  // If an e-mail link is opened in a tab that already shows this page, only the fragment of the URL changes.
  window.addEventListener('hashchange', () => {
    if (parseSignInParams(new URL(window.location.href))) window.location.reload()
  })
  if (pendingSignIn.read().kind === 'none') return
  const { runPendingSignIn } = await downloadWithRetries(loadBundle)
  // The components are part of the first render, so that other dialogs wait for the question about another account.
  await Promise.all([ACCOUNT_SWITCH_DIALOG, LINK_PROGRESS, EMAIL_LINK_FORM].map(({ load }) => load()))
  await runPendingSignIn()
}
