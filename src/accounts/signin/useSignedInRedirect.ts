import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { canContinueBack } from '../../shell/history/pageHistory'
import { useStore } from '../../shell/hooks/store'
import { currentProduct } from '../../shell/product/product'
import { type LinkMessage, pendingSignIn } from '../redirect/pendingSignIn'
import type { AuthUser } from '../session/authUser'
import { readStoredUser } from '../session/storedSession'
import type { AuthState } from '../session/useAuth'

/** Changes with each sign-in, also with the same account. Null if nobody is signed in. */
const signInIdOf = (user: AuthUser | null) => user && `${user.id} ${user.last_sign_in_at}`

/**
 * Opens `next` when the player is signed in. First, the player answers the question whether an e-mail link may sign in
 * with another account. Players who have opened a link that did not work stay on the sign-in page to read why, until the
 * next sign-in. Returns whether the page is still waiting for the response to a link.
 */
export function useSignedInRedirect(
  { status, user }: AuthState,
  showMessage: (message: LinkMessage) => void,
  next: string,
): 'none' | 'opening' | 'unreachable' {
  const navigate = useRef(useNavigate())
  const signIn = useStore(pendingSignIn)
  const signInId = status === 'authenticated' ? signInIdOf(user) : null
  const firstSignInId = useRef(signInId)
  /** The sign-in that was active when the message appeared. Any later sign-in opens the next page. */
  const readerId = useRef<string | null>(null)
  /** The sign-in that an e-mail link for another account may replace. If the player keeps it, the lobby opens. */
  const askedId = useRef<string | null>(null)

  useEffect(() => {
    if (signIn.kind !== 'unreachable' && signIn.kind !== 'failed') return
    readerId.current = signInIdOf(readStoredUser())
    if (signIn.kind === 'unreachable') return
    showMessage(signIn.message)
    pendingSignIn.end()
  }, [signIn, showMessage])

  useEffect(() => {
    if (!signInId || signInId === readerId.current) return
    if (signIn.kind === 'other-account') askedId.current = signInId
    if (signIn.kind === 'opening' || signIn.kind === 'other-account' || signIn.kind === 'form') return
    // The player has signed in without the link.
    if (signIn.kind === 'unreachable') pendingSignIn.end()
    // If a signed-in player returns to this page with the browser's Back button, for example from the lobby, the
    // browser goes back one more page. Opening the next page again would make the Back button useless.
    if (signInId === firstSignInId.current && canContinueBack()) navigate.current(-1)
    else navigate.current(signInId === askedId.current ? currentProduct().routes.lobby : next, { replace: true })
  }, [signInId, signIn, next])

  return signIn.kind === 'opening' || signIn.kind === 'unreachable' ? signIn.kind : 'none'
}
