import { readText, writeText } from './storage'

/**
 * Separates the records of several players on one device. Each player has a namespace, a suffix on all storage keys;
 * the first player's suffix is empty. Records are never moved, so two open tabs cannot mix up the players' data. A new
 * account that is created by a guest takes over the guest's namespace, and the next guest gets an empty one.
 */
type Shelves = {
  readonly guest: string
  /** Key suffix of each account, by the hash of the account's id. */
  readonly accounts: Readonly<Record<string, string>>
  /** Number of namespaces created after the first. */
  readonly count: number
  /** The account that played last; null for the guest. */
  readonly here: string | null
}

const KEY = 'velmora304.players.v1'
const NOBODY_YET: Shelves = { guest: '', accounts: {}, count: 0, here: null }

/** Copy in memory, used until the page is closed if storage is blocked. */
let known: Shelves | null = null

function readShelves(): Shelves | null {
  try {
    const stored: unknown = JSON.parse(readText(KEY) ?? 'null')
    return isShelves(stored) ? stored : known
  } catch {
    return known
  }
}

function isShelves(value: unknown): value is Shelves {
  return typeof value === 'object' && value !== null && 'accounts' in value && 'guest' in value && 'count' in value
}

const shelfOf = ({ guest, accounts, here }: Shelves) => (here === null ? guest : (accounts[here] ?? guest))

let shelf = shelfOf(readShelves() ?? NOBODY_YET)

/** Returns the storage key in the current player's namespace. */
export const playerKey = (key: string): string => key + shelf

/** Returns the storage key in the guest's namespace, whoever is playing. */
export const guestKey = (key: string): string => key + (readShelves() ?? NOBODY_YET).guest

function withAccount(shelves: Shelves, account: string, isGuests: boolean): Shelves {
  if (shelves.accounts[account] !== undefined) return { ...shelves, here: account }
  const count = shelves.count + 1
  const fresh = `~${count}`
  const [own, guest] = isGuests ? [shelves.guest, fresh] : [fresh, shelves.guest]
  return { guest, accounts: { ...shelves.accounts, [account]: own }, count, here: account }
}

/**
 * Switches to the namespace of an account, or of the guest for null, and updates all components. With `isGuests`, an
 * account that is new on this device takes over the guest's namespace.
 */
export function openPlayerShelf(account: string | null, isGuests = false): void {
  const shelves = readShelves() ?? NOBODY_YET
  const next = account === null ? { ...shelves, here: null } : withAccount(shelves, account, isGuests)
  known = next
  if (JSON.stringify(next) !== JSON.stringify(shelves)) writeText(KEY, JSON.stringify(next))
  if (shelfOf(next) === shelf) return
  shelf = shelfOf(next)
  window.dispatchEvent(new StorageEvent('storage'))
}
