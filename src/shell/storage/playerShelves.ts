import { readText, writeText } from './storage'

/**
 * Several people may play on one device, and each finds only their own records there. Whoever comes first keeps them
 * under their plain keys; each further one has a shelf, a mark behind every key. Nothing is ever moved, so two open tabs
 * cannot mix up two people's things. An account that is made from the guest keeps the guest's shelf, and the next guest
 * gets an empty one.
 */
type Shelves = {
  readonly guest: string
  /** The shelf of each account, by the account's mark. */
  readonly accounts: Readonly<Record<string, string>>
  /** How many have been opened behind the first. */
  readonly count: number
  /** The account that played last; null for the guest. */
  readonly here: string | null
}

const KEY = 'velmora304.players.v1'
const NOBODY_YET: Shelves = { guest: '', accounts: {}, count: 0, here: null }

/** Where storage is refused, as long as the page lives. */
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

/** Where the present player's text of this key lies. */
export const playerKey = (key: string): string => key + shelf

/** Where the guest's text lies, whoever plays at present. */
export const guestKey = (key: string): string => key + (readShelves() ?? NOBODY_YET).guest

function withAccount(shelves: Shelves, account: string, isGuests: boolean): Shelves {
  if (shelves.accounts[account] !== undefined) return { ...shelves, here: account }
  const count = shelves.count + 1
  const fresh = `~${count}`
  const [own, guest] = isGuests ? [shelves.guest, fresh] : [fresh, shelves.guest]
  return { guest, accounts: { ...shelves.accounts, [account]: own }, count, here: account }
}

/**
 * Opens the records of an account, or the guest's for null, and has every screen look again. `isGuests`: an account that
 * is new here takes over what lies on the guest's shelf.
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
