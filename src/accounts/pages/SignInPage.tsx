import { useState } from 'react'
import { Link } from 'react-router'
import { Velmora304RoyalLogo } from '../../shell/chrome/Velmora304RoyalLogo'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { isOAuthDiagPanelEnabled } from '../oauth/oauthDiagLog'
import { authUserLabel } from '../session/authUser'
import { getOAuthProviders, PROVIDER_NAMES } from '../session/oauthProviders'
import { bringIntoView } from '../signin/bringIntoView'
import { EmailForm } from '../signin/EmailForm'
import { NewPasswordForm } from '../signin/NewPasswordForm'
import { OAuthDiagPanel } from '../signin/OAuthDiagPanel'
import { ProviderButton } from '../signin/ProviderButton'
import { SignInFlourish, SignInScenery } from '../signin/SignInScenery'
import { useProviderTrouble } from '../signin/useProviderTrouble'
import { type SignInForm, useSignInForm } from '../signin/useSignInForm'
import './SignInPage.css'
import './smallLinks.css'

const TEXTS = {
  resetNeedsEmail: 'Enter the email you signed up with.',
  resetNotEnabled: "Password reset isn't enabled in this build yet — continue as guest or sign up.",
  resetSent: (email: string) =>
    `If an account exists for ${email}, a password-reset email is on its way. Check your inbox and spam folder.`,
  confirmationSent: (email: string) =>
    `We sent a confirmation link to ${email}. Click the link to finish creating your account, then return here to sign in.`,
}

export function SignInPage() {
  useMusicTrack('main_theme_loop')
  const form = useSignInForm({ lobbyPath: '/lobby', texts: TEXTS })
  const { status, choosingPassword } = form.auth
  const isNewPassword = status === 'authenticated' && choosingPassword
  return (
    <main className="signin-stage" aria-label="Velmora 304 sign-in">
      <SignInScenery />
      <Hero />
      <section className="signin-card" aria-labelledby="signin-welcome">
        {isNewPassword ? <NewPasswordForm /> : <AuthCard form={form} />}
      </section>
      <nav className="signin-legal" aria-label="Legal" data-testid="signin-legal-rail">
        <Link to="/legal/privacy">Privacy</Link>
        <span aria-hidden="true">·</span>
        <Link to="/legal/terms">Terms</Link>
        <span aria-hidden="true">·</span>
        <Link to="/legal/no-gambling">No-Gambling Policy</Link>
      </nav>
    </main>
  )
}

function Hero() {
  return (
    <header className="signin-hero">
      <Velmora304RoyalLogo size={72} className="signin-logo" testId="signin-logo" />
      <div className="signin-publisher" data-testid="signin-publisher-brand">
        <span>ORVELLE</span> <i aria-hidden="true">◆</i> <span>GAMES</span>
      </div>
      <h1 className="signin-wordmark">
        <Link to="/">VELMORA 304</Link>
      </h1>
      <SignInFlourish className="signin-flourish" />
      <p className="signin-tagline">Four seats, two teams, one hidden trump.</p>
      <ul className="signin-chips" aria-label="What you'll find inside" data-testid="signin-trust-chips">
        <li>Pure skill</li>
        <li>Private tables</li>
        <li>No gambling</li>
      </ul>
    </header>
  )
}

function AuthCard({ form }: { form: SignInForm }) {
  const { auth, mode, error, info, busy, redirecting } = form
  const [providers] = useState(getOAuthProviders)
  const [isDiagOn] = useState(isOAuthDiagPanelEnabled)
  const trouble = useProviderTrouble(form)

  return (
    <>
      <div className="signin-design" data-testid="signin-design-header">
        <div className="signin-eyebrow">Sign in · Welcome to Velmora 304</div>
        <div className="signin-title">Take a seat at the table</div>
        <p className="signin-line">Premium 304 card game. Strategy, trump, bidding — pure skill, zero gambling.</p>
      </div>
      <h2 id="signin-welcome" className="signin-welcome">
        Welcome
      </h2>

      {auth.status === 'authenticated' && (
        <div className="signin-returning" data-testid="signin-returning-banner">
          <span>
            Welcome back, <strong>{authUserLabel(auth.user)}</strong>.
          </span>
          <Link to="/lobby" data-testid="signin-returning-continue">
            Continue to Lobby →
          </Link>
          <button type="button" data-testid="signin-returning-signout" onClick={auth.signOut}>
            Sign out
          </button>
        </div>
      )}

      <ButtonLink
        to="/lobby"
        tone="gold"
        className="signin-guest"
        aria-label="Enter as Guest — play without an account"
        data-testid="play-as-guest"
      >
        Enter as Guest <span aria-hidden="true">→</span>
      </ButtonLink>
      <p className="signin-guest-note">No account needed. A premium welcome before your first hand.</p>

      <div className="signin-providers" data-testid="signin-provider-row">
        {[providers.google, providers.facebook].map((provider) => (
          <ProviderButton
            key={provider.id}
            provider={provider}
            live={provider.enabled && auth.isConfigured}
            busy={busy}
            className="signin-provider"
            testId="signin-provider"
            onStart={() => trouble.start(provider.id)}
          />
        ))}
      </div>
      {redirecting && (
        <div className="signin-redirecting" role="status" aria-live="polite" data-testid="signin-oauth-redirecting">
          Redirecting to {PROVIDER_NAMES[redirecting]}…
        </div>
      )}
      {trouble.visible && (
        <div className="signin-trouble" data-testid="signin-oauth-trouble-fallback">
          <Button
            tone="green"
            disabled={trouble.relaunching}
            data-testid="signin-oauth-trouble-fallback-button"
            onClick={trouble.relaunch}
          >
            {trouble.relaunching
              ? 'Opening…'
              : `Try ${trouble.lastProvider ? PROVIDER_NAMES[trouble.lastProvider] : 'Sign-in'} again in browser`}
          </Button>
          <small>The previous browser session may have stalled — this opens a fresh one.</small>
        </div>
      )}

      <div className="signin-divider">
        <span>or use email</span>
      </div>
      <EmailForm form={form} />

      <p className="signin-benefit" data-testid="signin-benefit-note">
        <strong>Sign in to save progress.</strong> Multiplayer rooms, rankings, tournaments, and match history travel
        with your account.
      </p>
      {error && (
        <div ref={bringIntoView} className="signin-notice error" role="alert" data-testid="signin-error">
          {error}
        </div>
      )}
      {isDiagOn && <OAuthDiagPanel />}
      {info && !error && (
        <div ref={bringIntoView} className="signin-notice" role="status" data-testid="signin-info">
          {info}
        </div>
      )}
      {!auth.isConfigured && !error && (
        <div className="signin-notice" data-testid="signin-disabled-note">
          {mode === 'signin' ? 'Account sign-in' : 'Account creation'} is coming soon — use{' '}
          <strong>Enter as Guest</strong> for now.
        </div>
      )}
    </>
  )
}
