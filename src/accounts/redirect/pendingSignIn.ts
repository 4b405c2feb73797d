import { createStore } from '../../shell/hooks/store'
import type { LinkAccount } from './linkAccount'
import {
  type EmailLink,
  forgetSignInParams,
  readSignInParams,
  type SessionLink,
  type SignInParams,
} from './signInParams'

/** What the sign-in page shows after a link that did not sign the player in, and what it fills in. */
export type LinkMessage = ({ error: string } | { info: string }) & { email?: string; resetOpen?: boolean }

/** What has become of the sign-in with which the page was opened. */
export type PendingSignIn =
  /** There was none, or it has ended. */
  | { kind: 'none' }
  /** The backend has not responded yet. */
  | { kind: 'opening'; link: SignInParams }
  /** The backend could not be reached. The link works only on this page now, because links in e-mails work once. */
  | { kind: 'unreachable'; link: SessionLink }
  /** Another account is signed in. The player decides, because anybody can send a link. */
  | { kind: 'other-account'; link: EmailLink; account: LinkAccount }
  /** The sign-in page shows a form for the link. Nothing happens until the player sends it. */
  | {
      kind: 'form'
      link: EmailLink
      account: LinkAccount
      /** The id of the signed-in account that the player has agreed to replace. */
      replacedId?: string
    }
  /** The link did not sign the player in. The sign-in page shows the message and ends the sign-in. */
  | { kind: 'failed'; message: LinkMessage }

const link = readSignInParams()
const { read, subscribe, write } = createStore<PendingSignIn>(link ? { kind: 'opening', link } : { kind: 'none' })

export const pendingSignIn = {
  read,
  subscribe,
  write,
  end() {
    forgetSignInParams()
    write({ kind: 'none' })
  },
}
