/*
 * Plays three seeded matches and compares each bot view with the cards its seat has met so far in
 * the public fields and its own private state. The sets grow during a hand, because a card once
 * seen stays known.
 */
import { expect, it } from 'vitest'
import { SEATS } from '../rules/seats'
import { privateMatchState, publicMatchFields } from '../wire/matchSnapshots'
import { buildBotView } from './buildBotView'
import { ONLINE_MATCH_SETTINGS } from './matchSettings'
import { runMatch } from './runMatch'

/**
 * Searches the JSON text for ids such as `10-hearts`, so a card is found however deeply it is
 * nested.
 */
const cardIdsIn = (value: unknown) => JSON.stringify(value).match(/(?:J|9|A|10|K|Q|8|7)-[a-z]+/g) ?? []

it('shows a bot only cards that a player on its seat has seen', () => {
  const seen = { P1: new Set<string>(), P2: new Set<string>(), P3: new Set<string>(), P4: new Set<string>() }
  let faceDownCards = 0
  for (let seed = 0; seed < 3; seed++) {
    runMatch(seed, undefined, ONLINE_MATCH_SETTINGS, ({ match, effects }) => {
      // Without this, a card seen in the previous hand would hide a leak in the new one.
      if (effects.some(({ kind }) => kind === 'handStarted')) for (const seat of SEATS) seen[seat].clear()
      const publicIds = cardIdsIn(publicMatchFields(match))
      for (const seat of SEATS) {
        for (const id of [...publicIds, ...cardIdsIn(privateMatchState(match, seat))]) seen[seat].add(id)
        const view = buildBotView(match, seat)
        expect(cardIdsIn(view).filter((id) => !seen[seat].has(id))).toEqual([])
        if (view.trumpSuit) expect(match.trump?.revealed).toBe(true)
        else if (match.trumpNotice) {
          const openings = view.currentTrick.playedCards.filter(({ opensTrump }) => opensTrump)
          expect(openings.map(({ playerId }) => playerId)).toEqual([match.trumpNotice.owner])
        }
        faceDownCards += view.currentTrick.playedCards.filter(({ card }) => !card).length
      }
    })
  }
  // Guards against a run without face-down cards, which would prove little.
  expect(faceDownCards).toBeGreaterThan(0)
})
