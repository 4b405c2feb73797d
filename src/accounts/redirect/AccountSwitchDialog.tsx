import { useEffect, useId, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { Notice } from '../../shell/controls/Notice'
import { type AuthUser, authUserLabel } from '../session/authUser'
import { useDisplayedUser } from '../session/playerIdentity'
import { retrySignInLink, switchAccount } from './openSignInLink'
import { type SignInRedirect, signInRedirect } from './signInRedirect'
import './AccountSwitchDialog.css'

const labelOf = (user: AuthUser | null) => authUserLabel(user, user?.phone)

type AccountSwitchDialogProps = {
  newUser: AuthUser
  step: Extract<SignInRedirect, { kind: 'other-account' }>['step']
}

/** Asks whether an e-mail link may sign the player in with another account. */
export function AccountSwitchDialog({ newUser, step }: AccountSwitchDialogProps) {
  const id = useId()
  const currentUser = useDisplayedUser()
  const [currentLabel] = useState(() => labelOf(currentUser))
  const isSwitching = step === 'switching'
  // If the current session has ended in the meantime, the link is for a guest.
  const isGuest = currentUser === null && !isSwitching
  useEffect(() => {
    if (isGuest) retrySignInLink()
  }, [isGuest])

  return (
    <Dialog
      labelledBy={`${id}-title`}
      describedBy={`${id}-text`}
      testId="account-switch"
      busy={isSwitching}
      onDismiss={signInRedirect.end}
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
        {step === 'unreachable' && (
          <Notice tone="danger" data-testid="account-switch-error">
            Connection problem. Nothing has changed yet: check your internet and try again.
          </Notice>
        )}
        <div className="v-ways">
          <Button tone="gold" disabled={isSwitching} data-testid="account-switch-keep" onClick={signInRedirect.end}>
            Keep my account
          </Button>
          <Button busy={isSwitching} data-testid="account-switch-confirm" onClick={() => void switchAccount()}>
            Switch account
          </Button>
        </div>
      </div>
    </Dialog>
  )
}
