/*
 * Compares two successive table views and returns the sentences to announce: a new bid, a trick
 * that was taken and the local player's turn to bid, in that order. Nothing is remembered here, so
 * the caller has to supply the previous view. If that is null, the current bid is not told, but a
 * finished trick or a pending turn is.
 */
import type { SeatId } from '../../engine/rules/seats'
import type { TableView } from '../../engine/view/tableView'
import { defaultBidUi } from '../stage/defaultBidUi'

const BIDDING: readonly TableView['phase'][] = [
  'FIRST_ASK_OPEN',
  'FIRST_OUTBID',
  'HIGH_ASK_INITIAL',
  'HIGH_ASK_COUNTER',
]

/**
 * Both the check for a turn and its sentence read the controls through this function, so they
 * agree when the view has no `bidUI`.
 */
const controlsOf = (view: TableView) => view.bidUI ?? defaultBidUi(view)

/** Where nothing is left to bid, the panel says so itself. */
const isMyBid = (view: TableView) =>
  BIDDING.includes(view.phase) && view.legalBidValues.length > 0 && controlsOf(view).isLocalActive

function turnToBid(view: TableView): string {
  const { legalBidValues: values, phaseTimerSeconds } = view
  // Relies on `isMyBid` having ruled out an empty list. The values [160] give "160", and [160,
  // 170, 180] give "160 to 180".
  const range = values.length === 1 ? `${values[0]}` : `${values[0]} to ${values.at(-1)}`
  const pass = controlsOf(view).canPass ? ', or pass' : ''
  return `Your turn to bid: ${range}${pass}.${phaseTimerSeconds ? ` ${phaseTimerSeconds} seconds.` : ''}`
}

/** What a player who hears the table is told when one view follows another. */
export function tableNews(before: TableView | null, view: TableView, tellsBids: boolean): string[] {
  const { seats, phase, currentBid, trickWinner } = view
  const me = seats.find((seat) => seat.isLocalPlayer)?.id
  const doing = (id: SeatId, mine: string, theirs: string) =>
    id === me ? `You ${mine}` : `${seats.find((seat) => seat.id === id)?.name || id} ${theirs}`
  const news: string[] = []
  const last = before?.currentBid
  if (tellsBids && before && currentBid && (last?.value !== currentBid.value || last.bidder !== currentBid.bidder))
    news.push(`${doing(currentBid.bidder, 'bid', 'bids')} ${currentBid.value}`)
  // The pause can span several views, so the trick number keeps the same trick from being told
  // twice.
  if (phase === 'TRICK_PAUSE' && trickWinner && before?.trickWinner?.trickNumber !== trickWinner.trickNumber)
    news.push(doing(trickWinner.id, 'take the trick', 'takes the trick'))
  // A view in which only the timer has changed does not repeat the prompt. A new phase or bid
  // value does, because the range may differ.
  const wasAsked = before !== null && isMyBid(before) && before.phase === phase && last?.value === currentBid?.value
  if (isMyBid(view) && !wasAsked) news.push(turnToBid(view))
  return news
}
