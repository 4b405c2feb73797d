import { buildDeck, type Card } from '../rules/cards'
import { card, cards } from '../rules/cards.fixture'
import { SEATS, type SeatId } from '../rules/seats'
import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from './match'
import { LOCAL_MATCH_SETTINGS, type MatchSettings } from './matchSettings'
import type { MatchEffect, MatchPhase, MatchState, MoveError } from './matchState'
import { seededRandom } from './seededRandom'

type HumanSeats = Partial<Record<SeatId, 'human'>>

/** Returns the id of a card, which is given as rank and suit, such as "J♠" or "10♥". */
export function cardId(text: string): string {
  return card(text).id
}

/**
 * Returns a deck that deals these hands, four cards to each seat first. Seats that are left out share the remaining
 * cards.
 */
function deckWithHands(hands: Partial<Record<SeatId, string>>): Card[] {
  const givenCards = SEATS.map((seat) => cards(hands[seat] ?? ''))
  const givenIds = new Set(givenCards.flat().map(({ id }) => id))
  if (givenIds.size < givenCards.flat().length) throw new Error('A card is dealt twice')
  const remainingCards = buildDeck().filter(({ id }) => !givenIds.has(id))
  const fullHands = givenCards.map((hand) => [...hand, ...remainingCards.splice(0, 8 - hand.length)])
  return Array.from({ length: 32 }, (_, i) => fullHands[i % 4][Math.floor(i / 4)])
}

/** A match for tests, with a clock that the test moves forward. P1 bids first. */
export class TestTable {
  match: Readonly<MatchState>
  now = 1_000_000
  effects: MatchEffect[] = []
  private readonly random = seededRandom(1)

  constructor(
    hands: Partial<Record<SeatId, string>> = {},
    humans: HumanSeats = { P1: 'human' },
    settings = LOCAL_MATCH_SETTINGS,
  ) {
    const bots = Object.fromEntries(SEATS.map((seat) => [seat, humans[seat] !== 'human']))
    const stacked: MatchSettings = { ...settings, dealTiming: settings.dealTiming ?? LOCAL_MATCH_SETTINGS.dealTiming }
    const { match } = createMatch(
      stacked,
      { P1: bots.P1, P2: bots.P2, P3: bots.P3, P4: bots.P4 },
      { now: this.now, random: this.random },
    )
    this.match = { ...match, deck: deckWithHands(hands) }
  }

  send(event: MatchEvent): MoveError | null {
    const update = updateMatch(this.match, event, { now: this.now, random: this.random })
    this.match = update.match
    this.effects.push(...update.effects)
    return update.error
  }

  /** Moves the clock by `ms` and runs every timer at its own time. */
  wait(ms: number): this {
    const end = this.now + ms
    for (;;) {
      const next = nextMatchDeadline(this.match)
      if (next === null || next > end) break
      this.now = Math.max(this.now, next)
      this.send({ kind: 'tick' })
    }
    this.now = end
    return this
  }

  until(phase: MatchPhase, condition: (match: Readonly<MatchState>) => boolean = () => true): this {
    for (let i = 0; i < 5000; i++) {
      if (this.match.phase === phase && condition(this.match)) return this
      const next = nextMatchDeadline(this.match)
      if (next === null) break
      this.now = Math.max(this.now, next)
      this.send({ kind: 'tick' })
    }
    throw new Error(`The match never came to ${phase}; it stands in ${this.match.phase}`)
  }
}
