import { SUIT_NAMES, type Suit } from '../../engine/rules/cards'
import { type SeatId, teamLabel } from '../../engine/rules/seats'
import type { TableSeat, TableTrickCard, TableView } from '../../engine/view/tableView'
import { cardName, dealtHandText } from '../hand/cardNames'
import { missingSuitHint } from '../hand/missingSuitHint'
import { defaultBidUi } from '../stage/defaultBidUi'
import { isDealing } from '../stage/isDealing'
import { isMyTurn } from '../stage/isMyTurn'
import { isOwnBid } from '../stage/isOwnBid'
import { playedCardText } from '../trick/playedCardText'
import { playerName, teamsText } from '../trick/playerName'

const BIDDING_PHASES: readonly TableView['phase'][] = [
  'FIRST_ASK_OPEN',
  'FIRST_OUTBID',
  'HIGH_ASK_INITIAL',
  'HIGH_ASK_COUNTER',
]
/** Cards are dealt in two rounds of four. */
const CARDS_PER_ROUND = 4

interface AnnouncementOptions {
  announcesBids: boolean
  /** True if a player without a legal bid still has to pass explicitly. */
  mustPassExplicitly?: boolean
  /** True if the owner of the hidden trump can only open it with the trump card itself. */
  ownerOpensWithTrumpCardOnly?: boolean
}

const controlsOf = (view: TableView) => view.bidUI ?? defaultBidUi(view)

/** Returns the announcements for screen readers when the view changes, in the order of the events. */
export function tableAnnouncements(before: TableView | null, view: TableView, options: AnnouncementOptions): string[] {
  return [
    ...teamTexts(before, view),
    ...(before ? biddingTexts(before, view, options) : []),
    ...trickTexts(before, view),
    ...turnTexts(before, view, options),
    // The hand comes last. It takes long to read, and the player's time is already running.
    ...handTexts(before, view),
  ]
}

/** Returns a sentence about a player. The verb is given as in "You bid" and as in "Pavi bids". */
function playerAction({ seats }: TableView, id: SeatId, ownVerb: string, otherVerb: string): string {
  const isOwn = seats.some((seat) => seat.isLocalPlayer && seat.id === id)
  return `${playerName(seats, id)} ${isOwn ? ownVerb : otherVerb}`
}

function teamTexts(before: TableView | null, { seats }: TableView): string[] {
  const isComplete = (players: readonly TableSeat[]) =>
    players.every(({ name, isLocalPlayer }) => name || isLocalPlayer)
  const me = seats.find((seat) => seat.isLocalPlayer)
  // Some players may join only after the table has opened.
  if (!me || !isComplete(seats) || (before && isComplete(before.seats))) return []
  const partner = seats.find((seat) => seat !== me && seat.team === me.team)
  const opponentNames = seats.filter((seat) => seat.team !== me.team).map(({ name }) => name)
  return partner ? [teamsText(partner.name, opponentNames)] : []
}

/**
 * Returns the player's cards once the deal is over. During the deal, the focus would move to the bid values before the
 * cards have been read, and some screen readers would stop reading.
 */
function handTexts(before: TableView | null, view: TableView): string[] {
  const { hand } = view
  if (isDealing(view)) return []
  if (!before || isDealing(before)) return hand.length > 0 ? [dealtHandText(hand)] : []
  // In online matches, the trump card leaves the hand for a moment after the bidding.
  const hasNewCard = hand.some(({ id, lockedTrump }) => !lockedTrump && !before.hand.some((card) => card.id === id))
  return hasNewCard && hand.length % CARDS_PER_ROUND === 0 ? [dealtHandText(hand)] : []
}

const isBidding = ({ phase }: TableView) => BIDDING_PHASES.includes(phase)

function biddingTexts(before: TableView, view: TableView, { announcesBids }: AnnouncementOptions): string[] {
  const { phase, currentBid } = view
  const texts: string[] = []
  const isNewBid = before.currentBid?.value !== currentBid?.value || before.currentBid?.bidder !== currentBid?.bidder
  if (announcesBids && currentBid && isNewBid)
    texts.push(`${playerAction(view, currentBid.bidder, 'bid', 'bids')} ${currentBid.value}`)
  // A second round without a new bid changes nothing.
  const isDecided = isBidding(before) && !isBidding(view) && !phase.startsWith('INVALID')
  const isSecondRound = before.phase.startsWith('HIGH')
  if (isDecided && currentBid && (currentBid.phase === 'HIGH') === isSecondRound)
    texts.push(`${playerAction(view, currentBid.bidder, 'win', 'wins')} the bidding with ${currentBid.value}`)
  return [...texts, ...targetTexts(before, view)]
}

/** Returns what both teams need, once per hand: the numbers are hidden while the trump suit is revealed. */
function targetTexts(before: TableView, { seats, trick, bidReq, nonBidReq }: TableView): string[] {
  const hasBegun = trick.length > 0 || seats.some((seat) => seat.capturedTrickCount > 0)
  if (before.bidReq || !bidReq || !nonBidReq || hasBegun) return []
  const localTeam = seats.find((seat) => seat.isLocalPlayer)?.team
  const [bidders, others] = [bidReq.biddingTeam, nonBidReq.nonBiddingTeam].map((team) =>
    teamLabel(team, localTeam, 'full'),
  )
  return [`${bidders} needs ${bidReq.target} points, ${others} needs ${nonBidReq.target}`]
}

/** Returns the trump suit if it is visible to everybody, otherwise null. */
const openTrumpOf = ({ trump }: TableView): Suit | null => (trump?.revealed ? trump.suit : null)

function trickTexts(before: TableView | null, view: TableView): string[] {
  const { phase, seats, trick, trickWinner } = view
  const nameOf = (id: SeatId) => playerName(seats, id)
  const lastTrick = before && before.trick.length <= trick.length ? before.trick : []
  const earlierCardOf = (id: SeatId) => lastTrick.find(({ ownerId }) => ownerId === id)
  const texts = trick.filter(({ ownerId }) => !earlierCardOf(ownerId)).map((played) => playedCardText(seats, played))
  for (const played of trick) {
    const earlierCard = earlierCardOf(played.ownerId)
    const isOwn = seats.some((seat) => seat.isLocalPlayer && seat.id === played.ownerId)
    if (earlierCard && isClosed(earlierCard) && !isClosed(played) && !isOwn)
      texts.push(`${nameOf(played.ownerId)}’s closed card is the ${cardName(played.card)}`)
  }
  const trump = openTrumpOf(view)
  if (trump && before && openTrumpOf(before) !== trump) texts.push(`${SUIT_NAMES[trump]} is now trump`)
  for (const { playerId, card } of visiblePeeks(view)) {
    const isKnown = before && visiblePeeks(before).some((peek) => peek.card.id === card.id)
    if (!isKnown) texts.push(`Only you see ${nameOf(playerId)}’s closed card: ${cardName(card)}`)
  }
  if (phase === 'TRICK_PAUSE' && trickWinner && before?.trickWinner?.trickNumber !== trickWinner.trickNumber)
    texts.push(playerAction(view, trickWinner.id, 'take the trick', 'takes the trick'))
  return texts
}

/** In online matches, the face of a closed card can arrive before the card itself. */
const visiblePeeks = ({ privatePeeks = [], trick }: TableView) =>
  privatePeeks.filter(({ playerId }) => trick.some((played) => played.ownerId === playerId && isClosed(played)))

const isClosed = ({ visibility }: TableTrickCard) => visibility === 'CLOSED_UNREVEALED'

function turnTexts(before: TableView | null, view: TableView, options: AnnouncementOptions): string[] {
  const isSameRound = before?.phase === view.phase && before.currentBid?.value === view.currentBid?.value
  if (isMyBid(view, options) && !(before && isSameRound && isMyBid(before, options))) return [yourBidText(view)]
  const wasMyTurn = before !== null && isMyTurn(before) && countPlayedCards(before) === countPlayedCards(view)
  if (isMyTurn(view) && !wasMyTurn) {
    const hint = missingSuitHint(view, options.ownerOpensWithTrumpCardOnly)
    return [hint ? `Your turn. ${hint.start} ${hint.suit}: ${hint.advice}` : 'Your turn']
  }
  const bidder = otherBidder(view)
  return bidder && !(before && isSameRound && otherBidder(before) === bidder) ? [`${bidder} is bidding`] : []
}

const countPlayedCards = ({ seats, trick }: TableView) =>
  seats.reduce((count, seat) => count + seat.capturedTrickCount * seats.length, trick.length)

const isMyBid = (view: TableView, { mustPassExplicitly }: AnnouncementOptions) =>
  isBidding(view) && (view.legalBidValues.length > 0 || mustPassExplicitly === true) && controlsOf(view).isLocalActive

/** Returns the name of the other player who has to bid; undefined if there is none. */
const otherBidder = (view: TableView): string | undefined =>
  isBidding(view) && !controlsOf(view).isLocalActive
    ? view.seats.find((seat) => seat.isActive && !seat.isLocalPlayer)?.name
    : undefined

function yourBidText(view: TableView): string {
  const { legalBidValues: values, phaseTimerSeconds } = view
  if (values.length === 0)
    return `Your turn to bid: ${isOwnBid(view) ? 'your team holds the bid, and ' : ''}nothing is left but to pass.`
  const range = values.length === 1 ? `${values[0]}` : `${values[0]} to ${values.at(-1)}`
  const pass = controlsOf(view).canPass ? ', or pass' : ''
  return `Your turn to bid: ${range}${pass}.${phaseTimerSeconds ? ` ${phaseTimerSeconds} seconds.` : ''}`
}
