export type AccountNotice =
  /** The session ended without the player's doing on this device. */
  { kind: 'signed-out' } | { kind: 'sign-in-failed'; text: string }

let shown: AccountNotice | null = null
const listeners = new Set<() => void>()

function set(notice: AccountNotice | null) {
  shown = notice
  for (const listener of [...listeners]) listener()
}

/** News about the account that reaches the player on whatever page is open. */
export const accountNotice = {
  read: () => shown,
  subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
  show: set,
  dismiss: () => set(null),
}
