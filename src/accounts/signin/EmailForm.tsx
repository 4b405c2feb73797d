/*
 * Draws the e-mail part of the sign-in card and keeps no state of its own. Values, flags and
 * submit handlers come in through `form`, and typing or clicking goes back through it, so the
 * parent renders this component again with the result. One pair of fields serves both signing in
 * and creating an account, depending on `mode`. The request for a reset link is a second form
 * without a field, so its address is the one typed in the first form. Errors and confirmations are
 * not shown here but by the card that contains this form.
 */
import { Button } from '../../shell/controls/Button'
import { useTestId } from '../../shell/product/testIds'
import { MIN_PASSWORD_LENGTH } from '../session/friendlyAuthError'
import { FloatingField } from './FloatingField'
import { scrollFormIntoView } from './scrollFormIntoView'
import type { SignInForm } from './useSignInForm'

/** Form for signing in, creating an account and requesting a password reset. All three share the e-mail field. */
export function EmailForm({ form }: { form: SignInForm }) {
  const id = useTestId()
  // `busy` and `resetBusy` are separate, so each disables just the submit button of its own form.
  const { mode, busy, resetOpen, resetBusy, change } = form
  const isSignIn = mode === 'signin'
  // The first text is for the idle button and the second for a running request: with `mode`
  // "signup" and `busy` true, index 1 gives "Creating account…".
  const submitLabels = isSignIn ? ['Sign In with Email', 'Signing in…'] : ['Create Account', 'Creating account…']
  // The two forms are siblings because HTML does not allow a form inside another. `noValidate`
  // turns off the browser's own checks, including `minLength`, so the submit handlers also receive
  // empty or short input. The text buttons need `type="button"`, since Cancel is inside the reset
  // form and would otherwise submit it. Changing the mode also passes `error: null`, so a message
  // about one mode is not left standing in the other.
  return (
    <>
      <form className="signin-email" data-testid={id('email-auth-form')} noValidate onSubmit={form.submitEmail}>
        <FloatingField
          label="Email address"
          testId={id('email-input')}
          type="email"
          inputMode="email"
          autoComplete={isSignIn ? 'username' : 'email'}
          autoCapitalize="none"
          value={form.email}
          onText={(text) => form.type('email', text)}
        />
        <FloatingField
          label="Password"
          testId={id('password-input')}
          type="password"
          minLength={MIN_PASSWORD_LENGTH}
          autoComplete={isSignIn ? 'current-password' : 'new-password'}
          value={form.password}
          onText={(text) => form.type('password', text)}
        />
        <Button type="submit" tone="green" className="signin-submit" disabled={busy} data-testid={id('email-submit')}>
          {submitLabels[busy ? 1 : 0]}
        </Button>
      </form>

      <div className="signin-ways">
        {isSignIn && (
          <div className="signin-forgot" data-testid={id('signin-forgot-block')}>
            {resetOpen ? (
              <form
                ref={scrollFormIntoView}
                data-testid={id('signin-forgot-form')}
                noValidate
                onSubmit={form.submitReset}
              >
                <p>Enter your account email and we'll send a reset link.</p>
                <Button
                  type="submit"
                  tone="green"
                  size="small"
                  disabled={resetBusy}
                  data-testid={id('signin-forgot-submit')}
                >
                  {resetBusy ? 'Sending…' : 'Send reset link'}
                </Button>
                <button
                  type="button"
                  className="v-link"
                  data-testid={id('signin-forgot-cancel')}
                  onClick={() => change({ resetOpen: false })}
                >
                  Cancel
                </button>
              </form>
            ) : (
              <button type="button" className="v-link" data-testid={id('signin-forgot-open')} onClick={form.openReset}>
                Forgot password?
              </button>
            )}
          </div>
        )}
        <div className="signin-mode">
          <span>{isSignIn ? 'First time at the table?' : 'Already have a seat?'}</span>{' '}
          <button
            type="button"
            className="v-link"
            onClick={() => change({ mode: isSignIn ? 'signup' : 'signin', error: null })}
          >
            {isSignIn ? 'Create an account' : 'Sign in'}
          </button>
        </div>
      </div>
    </>
  )
}
