import { type FormEvent, useRef, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { useTestId } from '../../shell/product/testIds'
import { acceptSignInLink } from '../redirect/openSignInLink'
import { signInRedirect } from '../redirect/signInRedirect'
import type { AuthUser } from '../session/authUser'
import { friendlyAuthError, MIN_PASSWORD_LENGTH, PASSWORD_TOO_SHORT_TEXT } from '../session/friendlyAuthError'
import { useAuth } from '../session/useAuth'
import { FloatingField } from './FloatingField'
import './NewPasswordForm.css'
import { Notice } from '../../shell/controls/Notice'

/**
 * Form for a new password after a reset link. Saving and cancelling both reset `choosingPassword`, after which the
 * sign-in page opens the lobby. Guests are signed in with `guestsAccount` only then, because anybody can send a link.
 */
export function NewPasswordForm({ guestsAccount }: { guestsAccount: AuthUser | null }) {
  const id = useTestId()
  const { setNewPassword, cancelPasswordReset, user } = useAuth()
  const email = (guestsAccount ?? user)?.email
  const [password, setPassword] = useState('')
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)
  /** The backend may have saved this password although its response was lost. It then refuses the same one. */
  const unconfirmedPassword = useRef('')

  /** Returns whether the player is signed in with the account of the link. */
  async function signInFirst() {
    if (!guestsAccount) return true
    setBusy(true)
    setError(null)
    const isSignedIn = await acceptSignInLink()
    setBusy(false)
    if (!isSignedIn) setError(friendlyAuthError('offline', 'new-password'))
    return isSignedIn
  }

  async function submit(event: FormEvent) {
    event.preventDefault()
    if (password.length < MIN_PASSWORD_LENGTH) return setError(PASSWORD_TOO_SHORT_TEXT)
    if (!(await signInFirst())) return
    setBusy(true)
    setError(null)
    const result = await setNewPassword(password)
    setBusy(false)
    if (result.ok) return
    const isPresentPassword = result.reason.includes('different from the old')
    if (isPresentPassword && password === unconfirmedPassword.current) return cancelPasswordReset()
    unconfirmedPassword.current = isPresentPassword ? '' : password
    setError(friendlyAuthError(result.reason, 'new-password'))
  }

  return (
    <form className="new-password" data-testid={id('new-password-form')} noValidate onSubmit={submit}>
      <h2 className="v-heading">Choose a new password</h2>
      <p translate="no" data-testid={id('new-password-account')}>
        {email}
      </p>
      <p>At least {MIN_PASSWORD_LENGTH} characters. You stay signed in on this device.</p>
      {/* Password managers need the user name to save the new password. */}
      <input type="text" hidden readOnly autoComplete="username" value={email ?? ''} />
      <FloatingField
        label="New password"
        testId={id('new-password-input')}
        type="password"
        autoComplete="new-password"
        value={password}
        onText={(text) => {
          setPassword(text)
          setError(null)
        }}
      />
      {error && (
        <Notice tone="danger" data-testid={id('new-password-error')}>
          {error}
        </Notice>
      )}
      <Button type="submit" tone="gold" disabled={busy} data-testid={id('new-password-submit')}>
        {busy ? 'Saving…' : 'Save and enter the lobby'}
      </Button>
      <div className="new-password-others">
        <button
          type="button"
          className="v-link"
          data-testid={id('new-password-keep')}
          disabled={busy}
          onClick={async () => (await signInFirst()) && cancelPasswordReset()}
        >
          Keep my present password
        </button>
        {guestsAccount && (
          <button
            type="button"
            className="v-link"
            data-testid={id('new-password-guest')}
            disabled={busy}
            onClick={signInRedirect.end}
          >
            Stay a guest
          </button>
        )}
      </div>
    </form>
  )
}
