import type { ReactNode } from 'react'
import { createStore } from '../../shell/hooks/store'
import { endSignInRedirect } from './signInRedirect'

/**
 * The question whether an e-mail link may sign the player in with another account; null if there is none. It is loaded
 * before the first render, and other dialogs wait for it.
 */
export const accountSwitchQuestion = createStore<ReactNode>(null)

/** Keeps the current account. The e-mail link is forgotten. */
export function keepAccount(): void {
  endSignInRedirect()
  accountSwitchQuestion.write(null)
}
