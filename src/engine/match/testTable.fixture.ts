import { buildDeck, type Card } from '../rules/cards'
import { card, cards } from '../rules/cards.fixture'
import { SEATS, type SeatId } from '../rules/seats'
import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from './match'
import { DEVICE_MATCH, type MatchSettings } from './matchSettings'
import type { MatchEffect, MatchPhase, MatchRefusal, MatchState } from './matchState'
import { seededRandom } from './seededRandom'

type People = Partial<Record<SeatId, 'person'>>

/** "J♠" is the jack of spades, "10♥" the ten of hearts. */
export function cardId(text: string): string {
  return card(text).id
}

/**
 * Returns a deck that deals these hands, four cards to each seat first. Seats that are left out share the remaining
 * cards.
 */
function stackedDeck(hands: Partial<Record<SeatId, string>>): Card[] {
  const named = SEATS.map((seat) => cards(hands[seat] ?? ''))
  const taken = new Set(named.flat().map(({ id }) => id))
  if (taken.size < named.flat().length) throw new Error('A card is dealt twice')
  const rest = buildDeck().filter(({ id }) => !taken.has(id))
  const full = named.map((hand) => [...hand, ...rest.splice(0, 8 - hand.length)])
  return Array.from({ length: 32 }, (_, i) => full[i % 4][Math.floor(i / 4)])
}

/** A match for tests, with a clock that the test moves forward. P1 bids first. */
export class TestTable {
  match: Readonly<MatchState>
  now = 1_000_000
  effects: MatchEffect[] = []
  private readonly random = seededRandom(1)

  constructor(hands: Partial<Record<SeatId, string>> = {}, people: People = { P1: 'person' }, settings = DEVICE_MATCH) {
    const computers = Object.fromEntries(SEATS.map((seat) => [seat, people[seat] !== 'person']))
    const stacked: MatchSettings = { ...settings, dealPace: settings.dealPace ?? DEVICE_MATCH.dealPace }
    const { match } = createMatch(
      stacked,
      { P1: computers.P1, P2: computers.P2, P3: computers.P3, P4: computers.P4 },
      { now: this.now, random: this.random },
    )
    this.match = { ...match, deck: stackedDeck(hands) }
  }

  send(event: MatchEvent): MatchRefusal | null {
    const update = updateMatch(this.match, event, { now: this.now, random: this.random })
    this.match = update.match
    this.effects.push(...update.effects)
    return update.refusal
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

  until(phase: MatchPhase, also: (match: Readonly<MatchState>) => boolean = () => true): this {
    for (let i = 0; i < 5000; i++) {
      if (this.match.phase === phase && also(this.match)) return this
      const next = nextMatchDeadline(this.match)
      if (next === null) break
      this.now = Math.max(this.now, next)
      this.send({ kind: 'tick' })
    }
    throw new Error(`The match never came to ${phase}; it stands in ${this.match.phase}`)
  }
}
