import { type FormEvent, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Notice } from '../../shell/controls/Notice'
import { useTestId } from '../../shell/product/testIds'
import { MIN_PASSWORD_LENGTH, PASSWORD_TOO_SHORT_TEXT } from '../session/friendlyAuthError'
import { useDisplayedUser } from '../session/playerIdentity'
import { FloatingField } from '../signin/FloatingField'
import { scrollFormIntoView } from '../signin/scrollFormIntoView'
import { acceptEmailLink, chooseNewPassword, declineEmailLink } from './emailLink'
import type { PendingSignIn } from './pendingSignIn'
import type { LinkPurpose } from './signInParams'
import './EmailLinkForm.css'

const COPY: Record<LinkPurpose, { title: string; text: string; label: string; submit: string; busy: string }> = {
  confirmation: {
    title: 'Confirm your email',
    text: 'Sign in with the password of your new account.',
    label: 'Password',
    submit: 'Confirm and sign in',
    busy: 'Signing in…',
  },
  'new-password': {
    title: 'Choose a new password',
    text: 'At least 8 characters. You stay signed in on this device.',
    label: 'New password',
    submit: 'Save and sign in',
    busy: 'Saving…',
  },
}

/** Form for a link from an e-mail. The link is redeemed when the player sends the form. */
export function EmailLinkForm({ form }: { form: Extract<PendingSignIn, { kind: 'form' }> }) {
  const id = useTestId()
  const currentUser = useDisplayedUser()
  const { link, account } = form
  const copy = COPY[link.purpose]
  const isNew = link.purpose === 'new-password'
  const [password, setPassword] = useState('')
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)

  async function submit(event: FormEvent) {
    event.preventDefault()
    if (isNew && password.length < MIN_PASSWORD_LENGTH) return setError(PASSWORD_TOO_SHORT_TEXT)
    setBusy(true)
    setError(null)
    setError((await acceptEmailLink(password)) ?? null)
    setBusy(false)
  }

  return (
    <form className="email-link" data-testid={id('new-password-form')} noValidate onSubmit={submit}>
      <h2 id="signin-welcome" className="v-heading">
        {copy.title}
      </h2>
      {account.email && (
        <p>
          Account:{' '}
          <strong translate="no" data-testid={id('new-password-account')}>
            {account.email}
          </strong>
        </p>
      )}
      <p>{copy.text}</p>
      {/* Password managers need the user name to find or save the password. */}
      <input type="text" hidden readOnly autoComplete="username" value={account.email ?? ''} />
      <FloatingField
        label={copy.label}
        testId={id('new-password-input')}
        type="password"
        autoComplete={isNew ? 'new-password' : 'current-password'}
        value={password}
        onText={(text) => {
          setPassword(text)
          setError(null)
        }}
      />
      <Button type="submit" tone="gold" disabled={busy} data-testid={id('new-password-submit')}>
        {busy ? copy.busy : copy.submit}
      </Button>
      {error && (
        <Notice tone="danger" data-testid={id('new-password-error')}>
          {error}
        </Notice>
      )}
      {/* On low screens, scrolls to the error and to the buttons below, because the error can name one of them. */}
      <div ref={error ? scrollFormIntoView : null} className="email-link-others">
        {!isNew && (
          <button
            type="button"
            className="v-link"
            data-testid={id('new-password-forgot')}
            disabled={busy}
            onClick={() => {
              setPassword('')
              setError(null)
              chooseNewPassword()
            }}
          >
            Forgot password?
          </button>
        )}
        <button
          type="button"
          className="v-link"
          data-testid={id('new-password-guest')}
          disabled={busy}
          onClick={declineEmailLink}
        >
          {currentUser ? 'Not now' : 'Stay a guest'}
        </button>
      </div>
    </form>
  )
}
