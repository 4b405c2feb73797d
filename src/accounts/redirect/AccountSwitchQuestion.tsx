import { LazyDialog } from '../../shell/controls/LazyPart'
import { useStore } from '../../shell/hooks/store'
import { ACCOUNT_SWITCH_DIALOG } from './loadPendingSignIn'
import { pendingSignIn } from './pendingSignIn'

/** Asks the player before an e-mail link signs in with another account. */
export function AccountSwitchQuestion() {
  const redirect = useStore(pendingSignIn)
  if (redirect.kind !== 'other-account') return null
  const props = { newAccount: redirect.account }
  return <LazyDialog code={ACCOUNT_SWITCH_DIALOG} props={props} onDismiss={pendingSignIn.end} />
}
