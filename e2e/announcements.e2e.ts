import { writeFile } from 'node:fs/promises'
import { expect, type Page, type TestInfo } from '@playwright/test'
import { createGameServer } from '../server/game/gameServer'
import { NO_LIMITS, openTable } from '../server/game/tests/openTable'
import { seededRandom } from '../src/engine/match/seededRandom'
import { joinSeat } from './joinSeat'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { startScreenReader } from './screenReader'
import { test } from './test'

test.use({ viewport: { width: 844, height: 390 } })

/** With this seed, the first cards are too weak, and are dealt again. */
const REDEALT_HAND_SEED = 22

type ScreenReader = Awaited<ReturnType<typeof startScreenReader>>

/** Plays with nothing but the screen reader: presses whatever has the focus and can be pressed. */
async function playByEar(page: Page, reader: ScreenReader, isOver: () => boolean) {
  while (!isOver()) {
    const focused = reader.focused()
    await page.waitForTimeout(100)
    // The table may still be moving the focus.
    if (!focused || focused !== reader.focused()) continue
    expect(focused.name, 'a dialog that closes by itself leaves the focus at the cards').not.toBe('Settings')
    if (focused.role === 'dialog') await page.keyboard.press('Tab')
    else if (focused.role === 'button' && !focused.isUnavailable) await reader.press()
  }
}

const PLAYED_CARD = /^([^:’]+): (?:a closed card|\w+ of \w+)$/

/** Returns the cards in an announcement such as "Your cards: ace, 7 of spades; king of clubs". */
const cardsIn = (line: string): string[] =>
  [...line.matchAll(/([\w, ]+) of (spades|hearts|diamonds|clubs)/g)].flatMap(([, ranks, suit]) =>
    ranks.split(',').map((rank) => `${rank.trim()} of ${suit}`),
  )

/** Writes what the player has heard to `spoken.txt` in the folder `test-results`. Read it after changing announcements. */
const saveSpoken = ({ spoken }: ScreenReader, testInfo: TestInfo) =>
  writeFile(testInfo.outputPath('spoken.txt'), spoken.join('\n'))

/** Expects that a listener could follow the hand: the cards, the bidding, and every trick, each event once. */
function expectWholeHand(spoken: readonly string[]) {
  const events = spoken.filter((line) => !line.startsWith('►'))
  const deals = events.filter((line) => line.startsWith('Your cards: '))
  expect([cardsIn(deals.at(-2) ?? '').length, cardsIn(deals.at(-1) ?? '').length]).toEqual([4, 8])
  const firstBid = spoken.findIndex((line) => /^► \d+, button|is bidding$/.test(line))
  const firstDecision = spoken.findIndex((line) => /^You (bid|pass)/.test(line))
  expect(spoken.findIndex((line) => line.startsWith('Your cards: '))).toBeLessThan(firstDecision)
  expect(events.filter((line) => / wins? the bidding with \d+$/.test(line)).length).toBeGreaterThan(0)
  expect(events.filter((line) => /^Your partner is .+, your opponents are .+ and /.test(line))).toHaveLength(1)
  const lostFocus = spoken.slice(firstBid).filter((line) => /^► Table .*, RootWebArea$/.test(line))
  expect(lostFocus, 'the table never loses the focus').toEqual([])

  const played = events.slice(events.lastIndexOf(deals.at(-1) ?? '') + 1)
  const tricks = played.join('\n').split(/ takes? the trick/)
  // The last part follows the last trick. A hand that is decided ends before its eighth trick.
  for (const trick of tricks.slice(0, -1)) {
    const players = trick.split('\n').flatMap((line) => PLAYED_CARD.exec(line)?.[1] ?? [])
    expect(players, trick).toHaveLength(4)
    expect(new Set(players).size, trick).toBe(4)
  }
  expect(tricks.length).toBeGreaterThan(1)
  const ownCards = played.filter((line) => line.startsWith('You: ')).flatMap(cardsIn)
  expect(cardsIn(deals.at(-1) ?? '')).toEqual(expect.arrayContaining(ownCards))
  expect(new Set(ownCards).size).toBe(ownCards.length)
}

test('a player who only listens plays a whole hand on the device', async ({ page }, testInfo) => {
  const settings = { clockScale: 0.25, turnSeconds: 80, begin: LAST_HAND_SETTINGS, seed: REDEALT_HAND_SEED }
  await page.addInitScript(returningPlayer, settings)
  const reader = await startScreenReader(page)
  await page.goto('/game')
  await playByEar(page, reader, () => page.url().endsWith('/match-summary'))
  const isResult = (line: string) => /^(Victory\. You won|Defeat\. You lost): .* Lifelines left: /.test(line)
  await expect.poll(() => reader.spoken.some(isResult)).toBe(true)
  await reader.stop()
  await saveSpoken(reader, testInfo)
  expectWholeHand(reader.spoken)
  expect(reader.spoken.filter((line) => /^► The match is over: .* Lifelines: /.test(line)).length).toBeGreaterThan(0)
})

test('a player who only listens plays a match with a friend, and hears who has won and who wants another one', async ({
  page,
}, testInfo) => {
  // The match is not shortened. A busy browser could otherwise miss the end of a trick.
  const server = await createGameServer({
    port: 0,
    settings: { begin: LAST_HAND_SETTINGS, rates: NO_LIMITS },
    random: seededRandom(REDEALT_HAND_SEED),
  })
  await page.route('**/ws-config.json', (route) =>
    route.fulfill({ json: { wsUrl: `ws://127.0.0.1:${server.port}/ws` } }),
  )
  const [friend, seat] = await openTable(server.port, 2)
  friend.moveDelayMs = 200
  friend.play()
  await joinSeat(page, seat)
  await expect(page.getByTestId('player-seat-P1')).toBeVisible()
  const reader = await startScreenReader(page)
  await friend.ask('START_MATCH_WITH_BOTS', friend.seatFields)
  const hasHeard = (text: RegExp) => reader.spoken.some((line) => text.test(line))
  await playByEar(page, reader, () => hasHeard(/^► (Your|Their) Team wins .* lifelines Play again\?/))
  await friend.ask('CHAT_MESSAGE', { roomId: friend.roomId, chatText: 'Well played' })
  await friend.ask('REACTION_MESSAGE', { roomId: friend.roomId, reactionGlyph: 'RM:yes' })
  await expect
    .poll(() => reader.spoken.slice(-4))
    .toEqual(expect.arrayContaining(['Guest P1: Well played', 'Guest P1 is ready']))
  await reader.stop()
  await saveSpoken(reader, testInfo)
  expectWholeHand(reader.spoken)
  await friend.leave()
  await server.close()
})
