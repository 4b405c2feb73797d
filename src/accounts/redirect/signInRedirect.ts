import { createStore } from '../../shell/hooks/store'
import type { AuthUser } from '../session/authUser'
import { forgetSignInLink, readSignInLink, type SignInLink } from './signInLink'

export type SessionLink = Extract<SignInLink, { session: unknown }>

/** Shown on the sign-in page after a link that did not sign the player in. */
export type LinkMessage = { error: string } | { info: string }

/** What has become of the sign-in with which the page was opened. */
export type SignInRedirect =
  /** There was none, or it has ended. */
  | { kind: 'none' }
  /** The backend has not responded yet. */
  | { kind: 'opening'; link: SignInLink }
  /** The backend could not be reached. The link works only on this page now, because links in e-mails work once. */
  | { kind: 'unreachable'; link: SessionLink }
  /** The link is for `user`, but another account is signed in. The player decides, because anybody can send a link. */
  | { kind: 'other-account'; link: SessionLink; user: AuthUser; step: 'question' | 'switching' | 'unreachable' }
  /**
   * The link is for `user`, and the player is a guest. The form for a new password shows the account, and signs the
   * player in when it is sent.
   */
  | { kind: 'password-form'; link: SessionLink; user: AuthUser }
  /** The link did not sign the player in. The sign-in page shows the message and ends the redirect. */
  | { kind: 'failed'; message: LinkMessage }

const link = readSignInLink()
const { read, subscribe, write } = createStore<SignInRedirect>(link ? { kind: 'opening', link } : { kind: 'none' })

export const signInRedirect = {
  read,
  subscribe,
  write,
  end() {
    forgetSignInLink()
    write({ kind: 'none' })
  },
}
