import { type FormEvent, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Notice } from '../../shell/controls/Notice'
import { useTestId } from '../../shell/product/testIds'
import { friendlyAuthError, MIN_PASSWORD_LENGTH, PASSWORD_TOO_SHORT_TEXT } from '../session/friendlyAuthError'
import { useDisplayedUser } from '../session/playerIdentity'
import { FloatingField } from '../signin/FloatingField'
import { acceptEmailLink } from './emailLink'
import { type PendingSignIn, pendingSignIn } from './pendingSignIn'
import type { LinkPurpose } from './signInParams'
import './EmailLinkForm.css'

type FormCopy = { title: string; text: string; passwordLabel?: string; submit: string }

const COPY: Record<LinkPurpose, FormCopy> = {
  confirmation: {
    title: 'Confirm your email',
    text: 'Enter the password for your new account.',
    passwordLabel: 'Password',
    submit: 'Confirm and enter the lobby',
  },
  'new-password': {
    title: 'Choose a new password',
    text: 'At least 8 characters. You stay signed in on this device.',
    passwordLabel: 'New password',
    submit: 'Save and enter the lobby',
  },
  'new-email': {
    title: 'Confirm your new email',
    text: 'You will sign in with it from now on.',
    submit: 'Confirm and enter the lobby',
  },
  'sign-in': {
    title: 'Welcome back',
    text: 'You stay signed in on this device.',
    submit: 'Sign in and enter the lobby',
  },
}

/** Form for a link from an e-mail. The link is redeemed when the player sends the form. */
export function EmailLinkForm({ form }: { form: Extract<PendingSignIn, { kind: 'form' }> }) {
  const id = useTestId()
  const currentUser = useDisplayedUser()
  const { link, account } = form
  const copy = COPY[link.purpose]
  const asksForPassword = copy.passwordLabel !== undefined && form.password === undefined
  const [password, setPassword] = useState('')
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)

  async function accept(chosenPassword?: string) {
    setBusy(true)
    setError(null)
    const reason = await acceptEmailLink(chosenPassword)
    setBusy(false)
    if (reason !== undefined) setError(friendlyAuthError(reason, 'new-password'))
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    if (asksForPassword && password.length < MIN_PASSWORD_LENGTH) return setError(PASSWORD_TOO_SHORT_TEXT)
    void accept(asksForPassword ? password : form.password)
  }

  return (
    <form className="email-link" data-testid={id('new-password-form')} noValidate onSubmit={submit}>
      <h2 id="signin-welcome" className="v-heading">
        {copy.title}
      </h2>
      {account.email && (
        <p translate="no" data-testid={id('new-password-account')}>
          {account.email}
        </p>
      )}
      {form.password === undefined && <p>{copy.text}</p>}
      {/* Password managers need the user name to save the password. */}
      <input type="text" hidden readOnly autoComplete="username" value={account.email ?? ''} />
      {asksForPassword && (
        <FloatingField
          label={copy.passwordLabel ?? ''}
          testId={id('new-password-input')}
          type="password"
          autoComplete="new-password"
          value={password}
          onText={(text) => {
            setPassword(text)
            setError(null)
          }}
        />
      )}
      {error && (
        <Notice tone="danger" data-testid={id('new-password-error')}>
          {error}
        </Notice>
      )}
      <Button type="submit" tone="gold" disabled={busy} data-testid={id('new-password-submit')}>
        {busy ? 'Saving…' : copy.submit}
      </Button>
      <div className="email-link-others">
        {link.purpose === 'new-password' && (
          <button
            type="button"
            className="v-link"
            data-testid={id('new-password-keep')}
            disabled={busy}
            onClick={() => accept()}
          >
            Keep my present password
          </button>
        )}
        <button
          type="button"
          className="v-link"
          data-testid={id('new-password-guest')}
          disabled={busy}
          onClick={pendingSignIn.end}
        >
          {currentUser ? 'Not now' : 'Stay a guest'}
        </button>
      </div>
    </form>
  )
}
