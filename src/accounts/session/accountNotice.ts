export type AccountNotice =
  /** `signed-out`: the session has ended, although the player has not signed out on this device. */
  { kind: 'signed-out' } | { kind: 'sign-in-failed'; text: string }

let currentNotice: AccountNotice | null = null
const listeners = new Set<() => void>()

function setNotice(notice: AccountNotice | null) {
  currentNotice = notice
  for (const listener of [...listeners]) listener()
}

/** The current message about the account, shown on every page. */
export const accountNotice = {
  read: () => currentNotice,
  subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
  show: setNotice,
  dismiss: () => setNotice(null),
}
