import { type FormEvent, useRef, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { useTestId } from '../../shell/product/testIds'
import { friendlyAuthError, MIN_PASSWORD_LENGTH, PASSWORD_TOO_SHORT_TEXT } from '../session/friendlyAuthError'
import { useAuth } from '../session/useAuth'
import { FloatingField } from './FloatingField'
import './NewPasswordForm.css'
import { Notice } from '../../shell/controls/Notice'

/**
 * Form for a new password after a reset link. Saving and cancelling both reset `choosingPassword`, after which the
 * sign-in page opens the lobby.
 */
export function NewPasswordForm() {
  const id = useTestId()
  const { setNewPassword, cancelPasswordReset, user } = useAuth()
  const [password, setPassword] = useState('')
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)
  /** The backend may have saved this password although its response was lost. It then refuses the same one. */
  const unconfirmedPassword = useRef('')

  async function submit(event: FormEvent) {
    event.preventDefault()
    if (password.length < MIN_PASSWORD_LENGTH) return setError(PASSWORD_TOO_SHORT_TEXT)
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
        {user?.email}
      </p>
      <p>At least {MIN_PASSWORD_LENGTH} characters. You stay signed in on this device.</p>
      {/* Password managers need the user name to save the new password. */}
      <input type="text" hidden readOnly autoComplete="username" value={user?.email ?? ''} />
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
      <button
        type="button"
        className="v-link new-password-keep"
        data-testid={id('new-password-keep')}
        onClick={cancelPasswordReset}
      >
        Keep my present password
      </button>
    </form>
  )
}
