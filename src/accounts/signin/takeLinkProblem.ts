import { takeSignInAnswer } from '../session/signInAnswer'

/** What to tell the player, once, when a link from an e-mail signed nobody in. */
export const takeLinkProblem = (): string | null =>
  takeSignInAnswer() &&
  "That link didn't sign you in — it may have expired, or belong to another browser. Sign in here, or ask for a new link."
