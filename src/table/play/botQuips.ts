import type { PortraitArchetype } from '../../cardart/portraits/portraitArchetype'
import type { SeatId } from '../../engine/rules/seats'
import { djb2Hash } from '../../shell/texts/djb2'

export type QuipEvent = 'trick_won' | 'trick_won_big' | 'trick_lost' | 'big_bid_made' | 'match_won' | 'match_lost'

/** What bots say about events at the table, by the type of character in their portrait. */
const BOT_QUIPS: Readonly<Record<PortraitArchetype, Readonly<Record<QuipEvent, readonly string[]>>>> = {
  noble: {
    trick_won: ['As expected.', 'Mm.', 'Naturally.', 'Quite.'],
    trick_won_big: ['Excellent.', 'A pleasure.', 'Splendid.'],
    trick_lost: ['A pity.', 'So it goes.', 'Hmm.'],
    big_bid_made: ['Bold call.', 'I commit.'],
    match_won: ['A good evening.', 'Most agreeable.'],
    match_lost: ['Well contested.', 'Until next time.'],
  },
  knight: {
    trick_won: ['For honour!', 'Onward.', 'A worthy play.', 'Aye!'],
    trick_won_big: ['Steel and gold!', 'A triumph!', 'For the realm!'],
    trick_lost: ['Bested.', 'Well struck.', 'Hmph.'],
    big_bid_made: ['I ride to it!', 'No retreat.'],
    match_won: ['Victory is ours!', 'Long live the win!'],
    match_lost: ['A noble defeat.', 'Honour intact.'],
  },
  page: {
    trick_won: ['Yes!', 'Got it!', 'Oh nice!', 'Look!'],
    trick_won_big: ['Brilliant!', 'Did you see that?!', 'Whoa!'],
    trick_lost: ['Phew.', 'Close one.', 'Aww.'],
    big_bid_made: ['Here goes!', "Let's see!"],
    match_won: ['We did it!', 'Yes yes yes!'],
    match_lost: ['Next time!', 'So close!'],
  },
  veteran: {
    trick_won: ['Aye.', 'Hmph.', 'Mine.', 'Quiet now.'],
    trick_won_big: ["That'll do.", 'Like the old days.', 'Aye, that.'],
    trick_lost: ['...', 'Bah.', 'Tch.'],
    big_bid_made: ['So be it.', 'Risk it.'],
    match_won: ['Done.', 'Long road.'],
    match_lost: ['Pfah.', 'Another time.'],
  },
}

/** How long a bot's comment is shown, in ms. */
export const BOT_QUIP_MS = 2200

/** How many tricks out of ten a bot comments on, by the type of character in its portrait. */
const COMMENT_FREQUENCY: Readonly<Record<PortraitArchetype, number>> = { noble: 3, knight: 4, page: 5, veteran: 2 }

const ALWAYS_COMMENTED_EVENTS: readonly QuipEvent[] = ['match_won', 'match_lost', 'big_bid_made', 'trick_won_big']

type QuipOccasion = [persona: PortraitArchetype, event: QuipEvent, seatId: SeatId, trickNumber: number]

/**
 * Returns whether a bot comments on an event. The result depends only on the arguments, so that all devices show the
 * same comments.
 */
export function shouldBotReact(...occasion: QuipOccasion): boolean {
  const [persona, event] = occasion
  return (
    ALWAYS_COMMENTED_EVENTS.includes(event) || djb2Hash(`react|${occasion.join('|')}`) % 10 < COMMENT_FREQUENCY[persona]
  )
}

/** Returns a bot's comment on an event; an empty text if its character has none for this event. */
export function pickBotQuip(...occasion: QuipOccasion): string {
  const [persona, event] = occasion
  const lines = BOT_QUIPS[persona][event] ?? []
  return lines[djb2Hash(occasion.join('|')) % lines.length] ?? ''
}
