import { accountSwitchQuestion } from '../../accounts/session/accountSwitch'
import { useStore } from '../../shell/hooks/store'

/** Asks the player before an e-mail link signs in with another account. */
export const AccountSwitchQuestion = () => useStore(accountSwitchQuestion)
