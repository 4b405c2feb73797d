import { readText, removeText, writeText } from './storage'

/**
 * Separates the records of several players on one device. Each player has a namespace: a suffix that is added to all
 * storage keys, empty for the first player. A new account that is created by a guest takes over the guest's namespace,
 * and the next guest gets an empty one. Two open tabs cannot mix up the players' data, because records never move to
 * another namespace, except for the seat at a private table.
 */
type StorageNamespaces = {
  readonly guest: string
  /** Key suffix of each account, by the hash of the account's id. */
  readonly accounts: Readonly<Record<string, string>>
  /** Number of namespaces created after the first. */
  readonly count: number
  /** The account that played last; null for the guest. */
  readonly here: string | null
}

const KEY = 'velmora304.players.v1'
/**
 * Storage key of the player's seat at a private table. When a guest signs in, the seat moves to the account's
 * namespace; otherwise the player would lose it or take a second one.
 */
export const TABLE_SEAT_KEY = 'velmora304:lastPrivateRoom'
const NO_NAMESPACES: StorageNamespaces = { guest: '', accounts: {}, count: 0, here: null }

/** If storage is blocked, this copy in memory is used until the page is closed. */
let cachedNamespaces: StorageNamespaces | null = null

function readNamespaces(): StorageNamespaces | null {
  try {
    const stored: unknown = JSON.parse(readText(KEY) ?? 'null')
    return isStorageNamespaces(stored) ? stored : cachedNamespaces
  } catch {
    return cachedNamespaces
  }
}

function isStorageNamespaces(value: unknown): value is StorageNamespaces {
  return typeof value === 'object' && value !== null && 'accounts' in value && 'guest' in value && 'count' in value
}

/** Returns whether this device already stores the records of each player separately. Earlier versions did not. */
export const hasStorageNamespaces = (): boolean => readNamespaces() !== null

const keySuffixOf = ({ guest, accounts, here }: StorageNamespaces) =>
  here === null ? guest : (accounts[here] ?? guest)

let keySuffix = keySuffixOf(readNamespaces() ?? NO_NAMESPACES)

/** Returns the storage key in the current player's namespace. */
export const playerKey = (key: string): string => key + keySuffix

/** Returns the storage key in the guest's namespace, whoever is playing. */
export const guestKey = (key: string): string => key + (readNamespaces() ?? NO_NAMESPACES).guest

/** Returns the storage keys of all players of this device. */
export function allPlayerKeys(key: string): readonly string[] {
  const { guest, accounts } = readNamespaces() ?? NO_NAMESPACES
  return [guest, ...Object.values(accounts)].map((suffix) => key + suffix)
}

function withAccount(namespaces: StorageNamespaces, account: string, isGuests: boolean): StorageNamespaces {
  if (namespaces.accounts[account] !== undefined) return { ...namespaces, here: account }
  const count = namespaces.count + 1
  const newSuffix = `~${count}`
  const [accountSuffix, guest] = isGuests ? [namespaces.guest, newSuffix] : [newSuffix, namespaces.guest]
  return { guest, accounts: { ...namespaces.accounts, [account]: accountSuffix }, count, here: account }
}

/** Returns when a seat was stored, or 0 if the record is missing or invalid. */
function storedAtMs(seat: string | null): number {
  try {
    const { storedAt }: { storedAt?: string } = JSON.parse(seat ?? '{}')
    return Date.parse(storedAt ?? '') || 0
  } catch {
    return 0
  }
}

/** The account may still have the seat of an earlier table. The newer seat is kept. */
function moveSeat(fromSuffix: string, toSuffix: string): void {
  const seat = readText(TABLE_SEAT_KEY + fromSuffix)
  if (seat === null || storedAtMs(readText(TABLE_SEAT_KEY + toSuffix)) > storedAtMs(seat)) return
  if (writeText(TABLE_SEAT_KEY + toSuffix, seat)) removeText(TABLE_SEAT_KEY + fromSuffix)
}

/**
 * Switches to the storage namespace of an account, or to the guest's if `account` is null, and updates all components.
 * If `isGuests` is true, an account that is new on this device takes over the guest's namespace.
 */
export function switchStorageNamespace(account: string | null, isGuests = false): void {
  const namespaces = readNamespaces() ?? NO_NAMESPACES
  const next = account === null ? { ...namespaces, here: null } : withAccount(namespaces, account, isGuests)
  cachedNamespaces = next
  const text = JSON.stringify(next)
  if (text !== readText(KEY)) writeText(KEY, text)
  if (keySuffixOf(next) === keySuffix) return
  if (namespaces.here === null && account !== null) moveSeat(keySuffix, keySuffixOf(next))
  keySuffix = keySuffixOf(next)
  window.dispatchEvent(new StorageEvent('storage'))
}
