import { createStore } from '../../shell/hooks/store'

export type AccountNotice =
  /** `signed-out`: the session has ended, although the player has not signed out on this device. */
  { kind: 'signed-out' } | { kind: 'sign-in-failed'; text: string }

const { read, write, subscribe } = createStore<AccountNotice | null>(null)

/** The current message about the account, shown on every page. */
export const accountNotice = { read, subscribe, show: write, dismiss: () => write(null) }
