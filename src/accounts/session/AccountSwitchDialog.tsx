import { useEffect, useId, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { keepAccount } from './accountSwitch'
import { type AuthUser, authUserLabel } from './authUser'
import { switchAccount } from './emailLink'
import { useDisplayedUser } from './playerIdentity'
import './AccountSwitchDialog.css'

const labelOf = (user: AuthUser | null) => authUserLabel(user, user?.phone)

/** Asks whether an e-mail link may sign the player in with another account. */
export function AccountSwitchDialog({ newUser }: { newUser: AuthUser }) {
  const id = useId()
  const currentUser = useDisplayedUser()
  const [currentLabel] = useState(() => labelOf(currentUser))
  const [isSwitching, setSwitching] = useState(false)
  // If the current session has ended in the meantime, there is nothing to ask.
  const isSignedOut = currentUser === null
  useEffect(() => {
    if (isSignedOut) setSwitching(true)
  }, [isSignedOut])
  useEffect(() => {
    if (isSwitching) void switchAccount()
  }, [isSwitching])

  return (
    <Dialog
      labelledBy={`${id}-title`}
      describedBy={`${id}-text`}
      testId="account-switch"
      busy={isSwitching}
      onDismiss={keepAccount}
    >
      <div className="v-sheet account-switch">
        <h2 id={`${id}-title`}>Use another account?</h2>
        <div id={`${id}-text`} className="account-switch-text">
          <p>
            You are signed in as <strong translate="no">{currentLabel}</strong>.
          </p>
          <p>
            The link that you have opened is for <strong translate="no">{labelOf(newUser)}</strong>.
          </p>
          <p className="v-note">If you have not asked for this link, keep your account.</p>
        </div>
        <div className="v-ways">
          <Button tone="gold" disabled={isSwitching} data-testid="account-switch-keep" onClick={keepAccount}>
            Keep my account
          </Button>
          <Button busy={isSwitching} data-testid="account-switch-confirm" onClick={() => setSwitching(true)}>
            Switch account
          </Button>
        </div>
      </div>
    </Dialog>
  )
}
