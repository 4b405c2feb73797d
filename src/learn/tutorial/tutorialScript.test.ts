/*
 * Replays the scripted hand on the match engine, so that a change to the rules or the script that
 * makes them disagree fails here. The first test stacks the deck, sends the bids and cards as
 * events, and compares the engine's state with the frames along the way. The other tests check the
 * order and consistency of the frames and the lookup of a start frame.
 */
import { expect, it } from 'vitest'
import { biddingFacts, higherBidValues } from '../../engine/match/biddingRights'
import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from '../../engine/match/match'
import { LOCAL_MATCH_SETTINGS, ONLINE_MATCH_SETTINGS } from '../../engine/match/matchSettings'
import type { MatchPhase, MatchState } from '../../engine/match/matchState'
import { legalCards } from '../../engine/match/play'
import { capturedPoints } from '../../engine/match/scoring'
import { buildDeck, type Card } from '../../engine/rules/cards'
import { nextSeat, type SeatId } from '../../engine/rules/seats'
import { TUTORIAL_CHAPTERS } from './tutorialChapters'
import { TUTORIAL_DEALER, TUTORIAL_HAND, TUTORIAL_TRICKS } from './tutorialDeal'
import { clampTutorialFrame, findTutorialFrame, TUTORIAL_FRAMES, tutorialFrameIndex } from './tutorialScript'

/**
 * An unknown id gives index -1 and so `undefined`, which makes a misspelled id fail at the first
 * property read.
 */
const frame = (id: string) => TUTORIAL_FRAMES[tutorialFrameIndex(id)]

/** Cards that the script never shows. They are dealt so that every scripted play is legal. */
const UNSEEN: Partial<Record<SeatId, string>> = {
  P2: 'S-K S-7 H-A C-A',
  P3: 'D-A D-9 S-Q C-7',
  P4: 'H-K H-7 H-10 C-10',
}

const tutorialId = (card: Card) => `${card.suit[0].toUpperCase()}-${card.rank}`
/**
 * Translates script ids such as "S-J" to the engine's own cards, whose ids are the ones that
 * events must carry.
 */
const CARD_BY_TUTORIAL_ID = new Map(buildDeck().map((card) => [tutorialId(card), card]))
function engineCard(id: string): Card {
  const card = CARD_BY_TUTORIAL_ID.get(id)
  if (!card) throw new Error(`No such card: ${id}`)
  return card
}

/** Plays the scripted hand on the engine, with a human in every seat. */
function dealScriptedHand() {
  let now = 0
  const random = () => 0.5
  const people = { P1: false, P2: false, P3: false, P4: false }
  // With the timing of device matches, the cards are dealt one by one, so the deck can still be replaced after the
  // match is created.
  const settings = { ...ONLINE_MATCH_SETTINGS, dealTiming: LOCAL_MATCH_SETTINGS.dealTiming }
  const { match: created } = createMatch(settings, people, { now, random })
  // Starts with the seat after the dealer: with P3 as dealer, the order is P4, P1, P2, P3. The
  // bidding and the deck below both use it.
  const seats = [1, 2, 3, 4].reduce<SeatId[]>((order) => [...order, nextSeat(order.at(-1) ?? TUTORIAL_DEALER)], [])
  const hands = seats.map((seat) => {
    const playedCards = TUTORIAL_TRICKS.flatMap(({ plays }) => plays.filter(({ owner }) => owner === seat))
    const unseen = UNSEEN[seat]?.split(' ')
    // P1 has no entry in `UNSEEN`, because the script shows that whole hand. The others get their
    // four played cards and four unseen ones.
    return unseen ? [...playedCards.map(({ card }) => card.id), ...unseen] : handInDealOrder()
  })
  // Deals round by round: card 0 is the first card of P4, card 5 the second of P1, card 17 the
  // fifth of P1. The first 16 cards are thus the first four of each hand.
  const deck = Array.from({ length: 32 }, (_, i) => engineCard(hands[i % 4][Math.floor(i / 4)]))
  let match: Readonly<MatchState> = { ...created, dealer: TUTORIAL_DEALER, activePlayer: seats[0], deck }
  // Returns the engine's error, so `null` means that the event was accepted.
  const send = (event: MatchEvent) => {
    const update = updateMatch(match, event, { now, random })
    match = update.match
    return update.error
  }
  // Jumps the clock from deadline to deadline, never backwards. The limit of 100 ticks turns a
  // match that gets stuck into a failed expectation instead of an endless loop.
  const playUntil = (phase: MatchPhase, tricksDone = 0) => {
    for (let i = 0; i < 100 && (match.phase !== phase || match.completedTricks.length < tricksDone); i++) {
      now = Math.max(now, nextMatchDeadline(match) ?? now)
      send({ kind: 'tick' })
    }
    expect([match.phase, match.completedTricks.length]).toEqual([phase, tricksDone])
  }
  // `match` is a function because each event replaces the state; a plain value would stay at the
  // deal.
  return { match: () => match, send, playUntil }
}

/**
 * The cards of the first frame come first, because the bid of 70 names S-J before the second half
 * is dealt.
 */
function handInDealOrder(): string[] {
  const firstCardIds = frame('first-deal').state.hand.map((card) => card.id)
  return [...firstCardIds, ...TUTORIAL_HAND.map((card) => card.id).filter((id) => !firstCardIds.includes(id))]
}

it('the engine accepts every scripted card and gives the same result', () => {
  const { match, send, playUntil } = dealScriptedHand()
  // A card listed both in the script and in `UNSEEN` would make the set smaller than 32.
  expect(new Set(match().deck).size).toBe(32)
  const trump = engineCard('S-J').id

  playUntil('FIRST_ASK_OPEN')
  expect(send({ kind: 'bid', seat: 'P4', value: 60 })).toBeNull()
  // Must run between the bids of 60 and 70, since the frame shows the choices that P1 has at that
  // moment.
  expect(higherBidValues(biddingFacts(match()))).toEqual(frame('bid-player-70').state.legalBidValues)
  expect(send({ kind: 'bid', seat: 'P1', value: 70, cardId: trump })).toBeNull()
  expect(send({ kind: 'pass', seat: 'P2' })).toBeNull()
  playUntil('HIGH_ASK_INITIAL')
  expect(higherBidValues(biddingFacts(match()))).toEqual(frame('high-ask-call-120').state.legalBidValues)
  expect(send({ kind: 'bid', seat: 'P1', value: 120, cardId: trump })).toBeNull()
  for (const seat of ['P2', 'P4'] as const) expect(send({ kind: 'pass', seat })).toBeNull()

  // The frame at index n belongs to trick n + 1, so the script needs one `tap-card` frame per
  // trick, in order.
  const yourFrames = TUTORIAL_FRAMES.filter(({ trigger }) => trigger.kind === 'tap-card')
  for (const [index, { plays, winner }] of TUTORIAL_TRICKS.entries()) {
    playUntil('PLAYING', index)
    for (const { owner, card, isClosed } of plays) {
      expect(match().activePlayer).toBe(owner)
      if (owner === 'P1') {
        const legalIds = legalCards(match(), 'P1').map(tutorialId)
        const playableIds = yourFrames[index].state.hand.filter(({ legalToPlay }) => legalToPlay).map(({ id }) => id)
        expect(legalIds).toEqual(expect.arrayContaining(playableIds))
        // The leader of a trick may play any of several cards, but the tutorial offers only one.
        if (plays[0].owner !== 'P1') expect(playableIds.toSorted()).toEqual(legalIds.toSorted())
      }
      expect(send({ kind: 'playCard', seat: owner, cardId: engineCard(card.id).id }), card.id).toBeNull()
      expect(match().trick.at(-1)?.closed).toBe(isClosed)
    }
    const end = frame(`t${index + 1}-winner`).state
    expect(match().trump?.revealed).toBe(end.trump?.revealed)
    playUntil('TRICK_PAUSE', index + 1)
    // Compares both the script's winner and the frame's winner with the engine's.
    expect([winner, end.trickWinner?.id]).toEqual(Array(2).fill(match().completedTricks[index].winner))
    const { teamA, teamB } = capturedPoints(match())
    expect([end.score.teamA.handPoints, end.score.teamB.handPoints]).toEqual([teamA.total, teamB.total])
  }
  const { teamA, teamB } = capturedPoints(match())
  // Team A wins tricks 1, 2 and 4. The 35 points of team B come from trick 3 alone.
  expect([teamA.total, teamB.total]).toEqual([127, 35])
  expect(frame('scorecard').state.scorecard).toMatchObject({
    bidderTeamPoints: teamA.total,
    opponentTeamPoints: teamB.total,
  })
})

it('has 38 frames in the order of the chapters, each with a valid table', () => {
  expect(TUTORIAL_FRAMES).toHaveLength(38)
  expect(new Set(TUTORIAL_FRAMES.map(({ id }) => id)).size).toBe(38)
  // The set keeps the order of first appearance, so this proves that no chapter is missing. The
  // sorted comparison below also rejects a return to an earlier chapter.
  expect([...new Set(TUTORIAL_FRAMES.map(({ group }) => group))]).toEqual(TUTORIAL_CHAPTERS)
  const chapters = TUTORIAL_FRAMES.map(({ group }) => TUTORIAL_CHAPTERS.indexOf(group))
  expect(chapters).toEqual(chapters.toSorted((a, b) => a - b))
  for (const { id, state, trigger } of TUTORIAL_FRAMES) {
    const mySeat = state.seats.find((seat) => seat.isLocalPlayer)
    expect(mySeat?.cardCount, id).toBe(state.hand.length)
    // Cards carry `legalToPlay` only in frames that wait for a card.
    expect(
      state.hand.some((card) => card.legalToPlay !== undefined),
      id,
    ).toBe(trigger.kind === 'tap-card')
    const wanted = 'cardId' in trigger ? state.hand.some((card) => card.id === trigger.cardId) : true
    expect(wanted, id).toBe(true)
  }
})

// `trick-3` is a chapter id and leads to the frame right after `t2-winner`. Unknown and empty ids
// give -1.
it.each([
  ['t2-winner', 22],
  ['trick-3', 23],
  ['finish', 37],
  ['card-points', -1],
  ['', -1],
  [null, -1],
])('finds the frame with the id %s', (id, index) => expect(findTutorialFrame(id)).toBe(index))

it.each([
  [37.9, 37],
  [-5, 0],
  [100, 37],
  [Number.NaN, 0],
])('limits the start index %s to the script', (value, index) => expect(clampTutorialFrame(value)).toBe(index))
