import type { FormEvent } from 'react'
import { Button } from '../../shell/controls/Button'
import { usePhoneSignIn } from './usePhoneSignIn'
import '../signin/SignInBody.css'
import './PhoneSignInSteps.css'
import { Notice } from '../../shell/controls/Notice'

type TestIdName = 'numberCard' | 'number' | 'send' | 'codeCard' | 'code' | 'verify' | 'doneCard'

type PhoneSignInBodyProps = {
  /** Shown below the player's name after a successful sign-in that leads to the lobby. */
  leavingText: string
  testIds: Partial<Record<TestIdName, string>>
}

/** Sign-in by phone in three steps: number, code and welcome. */
export function PhoneSignInSteps({ leavingText, testIds }: PhoneSignInBodyProps) {
  const signIn = usePhoneSignIn()
  const { state, phone, code, resend } = signIn
  const { phase, errorMessage, expectedCodeLength } = state
  const submit = (send: () => void) => (event: FormEvent) => {
    event.preventDefault()
    send()
  }
  const errorNotice = errorMessage && <Notice tone="danger">{errorMessage}</Notice>

  if (phase === 'authenticated')
    return (
      <div className="v-card signin-card phone-card" role="status" data-testid={testIds.doneCard}>
        <strong className="phone-card-welcome">Signed in as {state.identity?.displayName}.</strong>
        <span>{signIn.opensLobby ? leavingText : 'Returning to the page you came from...'}</span>
      </div>
    )

  if (phase === 'awaiting_otp' || phase === 'verifying_otp') {
    const isVerifying = phase === 'verifying_otp'
    return (
      <form
        className="v-card signin-card phone-card"
        noValidate
        data-testid={testIds.codeCard}
        onSubmit={submit(signIn.verifyCode)}
      >
        <label>
          <span>
            Enter the {expectedCodeLength}-digit code sent to {phone}
          </span>
          <input
            className="v-input phone-card-code"
            type="text"
            inputMode="numeric"
            autoComplete="one-time-code"
            placeholder="123456"
            value={code}
            data-testid={testIds.code}
            onChange={(event) => signIn.setCode(event.target.value)}
          />
        </label>
        {errorNotice}
        {resend === 'sent' && !errorMessage && <div role="status">A new code is on its way.</div>}
        <Button
          type="submit"
          tone="gold"
          disabled={isVerifying || code.length < expectedCodeLength}
          data-testid={testIds.verify}
        >
          {isVerifying ? 'Verifying...' : 'Verify code'}
        </Button>
        <div className="phone-card-ways">
          <button
            type="button"
            className="v-link"
            disabled={isVerifying || resend === 'sending'}
            onClick={signIn.sendNewCode}
          >
            {resend === 'sending' ? 'Sending...' : 'Send a new code'}
          </button>
          <button type="button" className="v-link" disabled={isVerifying} onClick={signIn.changeNumber}>
            Change number
          </button>
        </div>
      </form>
    )
  }

  const isSending = phase === 'requesting_otp'
  return (
    <form
      className="v-card signin-card phone-card"
      noValidate
      data-testid={testIds.numberCard}
      onSubmit={submit(signIn.requestCode)}
    >
      <label>
        <span>
          Phone number <span className="phone-card-hint">with country code, such as +91</span>
        </span>
        <input
          className="v-input"
          type="tel"
          autoComplete="tel"
          placeholder="+91XXXXXXXXXX"
          value={phone}
          data-testid={testIds.number}
          onChange={(event) => signIn.setPhone(event.target.value)}
        />
      </label>
      {errorNotice}
      <Button type="submit" tone="gold" disabled={isSending} data-testid={testIds.send}>
        {isSending ? 'Sending...' : 'Send code'}
      </Button>
    </form>
  )
}
