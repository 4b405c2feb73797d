import { accountSwitch, keepAccount } from '../../accounts/session/accountSwitch'
import { LazyDialog } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { useStore } from '../../shell/hooks/store'

const DIALOG = lazyComponent(() =>
  import('../../accounts/session/AccountSwitchDialog').then((m) => m.AccountSwitchDialog),
)

/** Asks the player before an e-mail link signs in with another account. */
export function AccountSwitchQuestion() {
  const newUser = useStore(accountSwitch)
  return newUser && <LazyDialog code={DIALOG} props={{ newUser }} onDismiss={keepAccount} />
}
