import { SUIT_NAMES, type Suit } from '../../engine/rules/cards'
import type { SeatId } from '../../engine/rules/seats'
import type { TableView } from '../../engine/view/tableView'
import { defaultBidUi } from '../stage/defaultBidUi'
import { isMyTurn } from '../stage/isMyTurn'

const BIDDING_PHASES: readonly TableView['phase'][] = [
  'FIRST_ASK_OPEN',
  'FIRST_OUTBID',
  'HIGH_ASK_INITIAL',
  'HIGH_ASK_COUNTER',
]

const controlsOf = (view: TableView) => view.bidUI ?? defaultBidUi(view)

interface AnnouncementOptions {
  announcesBids: boolean
  /** True if a player without a legal bid still has to pass explicitly. */
  mustPassExplicitly?: boolean
}

const isMyBid = (view: TableView, { mustPassExplicitly }: AnnouncementOptions) =>
  BIDDING_PHASES.includes(view.phase) &&
  (view.legalBidValues.length > 0 || mustPassExplicitly === true) &&
  controlsOf(view).isLocalActive

function yourBidText(view: TableView): string {
  const { legalBidValues: values, phaseTimerSeconds } = view
  if (values.length === 0) return 'Your turn to bid: nothing is left but to pass.'
  const range = values.length === 1 ? `${values[0]}` : `${values[0]} to ${values.at(-1)}`
  const pass = controlsOf(view).canPass ? ', or pass' : ''
  return `Your turn to bid: ${range}${pass}.${phaseTimerSeconds ? ` ${phaseTimerSeconds} seconds.` : ''}`
}

/** Returns the trump suit if it is visible to everybody, otherwise null. */
const openTrumpOf = ({ trump }: TableView): Suit | null => (trump?.revealed ? trump.suit : null)

/** Returns the announcements for screen readers when the view changes. */
export function tableAnnouncements(before: TableView | null, view: TableView, options: AnnouncementOptions): string[] {
  const { seats, phase, currentBid, trickWinner } = view
  const mySeatId = seats.find((seat) => seat.isLocalPlayer)?.id
  const playerAction = (id: SeatId, ownVerb: string, otherVerb: string) =>
    id === mySeatId ? `You ${ownVerb}` : `${seats.find((seat) => seat.id === id)?.name || id} ${otherVerb}`
  const announcements: string[] = []
  const lastBid = before?.currentBid
  if (
    options.announcesBids &&
    before &&
    currentBid &&
    (lastBid?.value !== currentBid.value || lastBid.bidder !== currentBid.bidder)
  )
    announcements.push(`${playerAction(currentBid.bidder, 'bid', 'bids')} ${currentBid.value}`)
  if (phase === 'TRICK_PAUSE' && trickWinner && before?.trickWinner?.trickNumber !== trickWinner.trickNumber)
    announcements.push(playerAction(trickWinner.id, 'take the trick', 'takes the trick'))
  const trump = openTrumpOf(view)
  if (trump && before && openTrumpOf(before) !== trump) announcements.push(`${SUIT_NAMES[trump]} is now trump`)
  const wasMyBid =
    before !== null && isMyBid(before, options) && before.phase === phase && lastBid?.value === currentBid?.value
  if (isMyBid(view, options) && !wasMyBid) announcements.push(yourBidText(view))
  const wasMyTurn = before !== null && isMyTurn(before) && before.hand.length === view.hand.length
  if (isMyTurn(view) && !wasMyTurn) announcements.push('Your turn')
  return announcements
}
