import { useEffect, useId, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { authUserLabel } from '../session/authUser'
import { useDisplayedUser } from '../session/playerIdentity'
import { agreeToSwitchAccount, declineEmailLink, retryEmailLink } from './emailLink'
import type { LinkAccount } from './linkAccount'
import './AccountSwitchDialog.css'

const labelOf = (account: LinkAccount | null) => authUserLabel(account, account?.phone)

/** Asks whether an e-mail link may sign the player in with another account. */
export function AccountSwitchDialog({ newAccount }: { newAccount: LinkAccount }) {
  const id = useId()
  const currentUser = useDisplayedUser()
  const [currentLabel] = useState(() => labelOf(currentUser))
  // If the current session has ended in the meantime, the link is for a guest.
  const isGuest = currentUser === null
  useEffect(() => {
    if (isGuest) retryEmailLink()
  }, [isGuest])

  return (
    <Dialog labelledBy={`${id}-title`} describedBy={`${id}-text`} testId="account-switch" onDismiss={declineEmailLink}>
      <div className="v-sheet account-switch">
        <h2 id={`${id}-title`}>Use another account?</h2>
        <div id={`${id}-text`} className="account-switch-text">
          <p>
            You are signed in as <strong translate="no">{currentLabel}</strong>.
          </p>
          <p>
            The link that you have opened is for <strong translate="no">{labelOf(newAccount)}</strong>.
          </p>
          <p className="v-note">If you have not asked for this link, keep your account.</p>
        </div>
        <div className="v-ways">
          <Button tone="gold" data-testid="account-switch-keep" onClick={declineEmailLink}>
            Keep my account
          </Button>
          <Button data-testid="account-switch-confirm" onClick={agreeToSwitchAccount}>
            Switch account
          </Button>
        </div>
      </div>
    </Dialog>
  )
}
