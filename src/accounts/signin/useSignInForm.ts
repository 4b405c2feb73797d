import { type FormEvent, useCallback, useEffect, useState } from 'react'
import { useNavigationType } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import type { AuthProviderId, AuthResult } from '../session/authClient'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { type AuthState, useAuth } from '../session/useAuth'
import { nextPage, signInUrl } from './nextPage'
import { useSignedInRedirect } from './useSignedInRedirect'

export type SignInTexts = {
  /** Error if the e-mail address for a password reset is missing. */
  resetNeedsEmail: string
  /** Error for a password reset in builds without a backend. Default: the auth service's error. */
  resetNotEnabled?: string
  resetSent: (email: string) => string
  confirmationSent: (email: string) => string
}

export type SignInMode = 'signin' | 'signup'

type Fields = {
  mode: SignInMode
  email: string
  password: string
  busy: boolean
  error: string | null
  info: string | null
  resetOpen: boolean
  resetBusy: boolean
  /** The provider whose page is opening. */
  redirecting: AuthProviderId | null
}

const EMPTY: Fields = {
  mode: 'signin',
  email: '',
  password: '',
  busy: false,
  error: null,
  info: null,
  resetOpen: false,
  resetBusy: false,
  redirecting: null,
}

/** The form when the player left the page, for example to read the terms. It is restored when the player goes back. */
let unfinishedForm = EMPTY

const NOT_ENABLED = "Account sign-in isn't enabled in this build yet — use Enter as Guest."

export type SignInForm = Fields & {
  auth: AuthState
  /** Whether the page is still waiting for the response to an e-mail link. */
  link: 'none' | 'opening' | 'unreachable'
  change: (fields: Partial<Fields>) => void
  /** Updates a field and clears the error. */
  type: (field: 'email' | 'password', text: string) => void
  openReset: () => void
  submitEmail: (event: FormEvent) => Promise<void>
  submitReset: (event: FormEvent) => Promise<void>
  startProvider: (provider: AuthProviderId) => Promise<AuthResult>
}

/** State and actions of a sign-in page. Opens the next page when the player is signed in. */
export function useSignInForm(texts: SignInTexts): SignInForm {
  const auth = useAuth()
  const { signIn } = currentProduct().routes
  const [next] = useState(nextPage)
  const { isConfigured } = auth
  const isAfterBack = useNavigationType() === 'POP'
  const [fields, setFields] = useState(isAfterBack ? unfinishedForm : EMPTY)
  const change = (next: Partial<Fields>) => setFields((fields) => ({ ...fields, ...next }))
  const { mode, password, email: typedEmail } = fields
  const email = typedEmail.trim()
  useEffect(() => {
    // The password is not kept, because somebody else may open the page next.
    unfinishedForm = { ...EMPTY, mode, email: typedEmail }
  }, [mode, typedEmail])

  const link = useSignedInRedirect(
    auth,
    useCallback((message) => setFields((fields) => ({ ...fields, ...message })), []),
    next,
  )

  // If the player returns from the provider's page with the Back button, the browser may restore this page from its
  // cache with the old state.
  useEffect(() => {
    const handlePageShow = (event: PageTransitionEvent) => {
      if (event.persisted) setFields((fields) => ({ ...fields, redirecting: null, busy: false }))
    }
    window.addEventListener('pageshow', handlePageShow)
    return () => window.removeEventListener('pageshow', handlePageShow)
  }, [])

  return {
    ...fields,
    auth,
    link,
    change,
    type: (field, text) => change({ [field]: text, error: null }),
    openReset: () => change({ resetOpen: true, error: null, info: null }),

    async submitEmail(event) {
      event.preventDefault()
      change({ error: null, info: null })
      if (!email || !password) return change({ error: 'Enter your email and password to continue.' })
      if (!isConfigured) return change({ error: NOT_ENABLED })
      change({ busy: true })
      if (mode === 'signin') {
        const result = await auth.signInWithPassword(email, password)
        return change({ busy: false, error: result.ok ? null : friendlyAuthError(result.reason, mode) })
      }
      // The link in the e-mail may open in another browser, which needs the friend's invite code in the URL.
      const returnTo = signInUrl(signIn, next)
      const result = await auth.signUpWithPassword(email, password, { returnTo })
      if (!result.ok) return change({ busy: false, error: friendlyAuthError(result.reason, mode) })
      const { needsEmailConfirmation } = result.value
      // The player returns to this form to sign in.
      const confirmation = needsEmailConfirmation && ({ mode: 'signin', info: texts.confirmationSent(email) } as const)
      change({ busy: false, password: '', ...confirmation })
    },

    async submitReset(event) {
      event.preventDefault()
      change({ error: null, info: null })
      if (!isConfigured && texts.resetNotEnabled) return change({ error: texts.resetNotEnabled })
      if (!email) return change({ error: texts.resetNeedsEmail })
      change({ resetBusy: true })
      const result = await auth.requestPasswordReset(email, { returnTo: signInUrl(signIn, next) })
      if (result.ok) change({ resetBusy: false, resetOpen: false, info: texts.resetSent(email) })
      else change({ resetBusy: false, error: friendlyAuthError(result.reason, 'reset') })
    },

    async startProvider(provider) {
      change({ error: null, info: null, redirecting: provider })
      if (!isConfigured) {
        change({ error: NOT_ENABLED, redirecting: null })
        return { ok: false, reason: NOT_ENABLED }
      }
      change({ busy: true })
      const result = await auth.signInWithOAuth(provider, { returnTo: next })
      if (result.ok) change({ busy: false })
      else change({ busy: false, error: friendlyAuthError(result.reason, 'oauth'), redirecting: null })
      return result
    },
  }
}
