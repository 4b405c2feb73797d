// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { NOOP_TABLE_HANDLERS } from '../../engine/view/tableView'
import { type TableRuleProfile, VELMORA304_TABLE_PROFILE } from '../profile/tableRuleProfile'
import { RuleProfileContext } from '../profile/useRuleProfile'
import { BidPanel } from './BidPanel'
import { BidResultNotice } from './BidResultNotice'
import { bidPanelTitle } from './bidPanelTitle'
import { OpenClosedModal } from './OpenClosedModal'
import { TrumpOpeningNotice } from './TrumpOpeningNotice'
import { TrumpRevealCeremony } from './TrumpRevealCeremony'

const JACK = { id: 'js', rank: 'J', suit: 'spades' } as const

// Unmounts first, while a fake clock may still be installed, so that effects clear their timers on
// the clock that created them.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

// The default ladders apply here. The values 90 and 100 do not start at the lowest bid of 60, so
// the title changes from "Bid" to "Overbid". With only the highest bid left, the range shrinks to
// one number. An empty list must give an empty title, since the minimum of no values is Infinity.
it.each([
  [true, [60, 70, 80, 90, 100], 'Bid 60–100'],
  [true, [90, 100], 'Overbid 90–100'],
  [true, [100], 'Overbid 100'],
  [false, [120, 130, 140, 150], 'Ask 120–150'],
  [false, [140, 150], 'Counter 140–150'],
  [false, [150], 'Counter 150'],
  [false, [], ''],
])('titles the bidding: first phase %s, values %j', (phase1, values, title) => {
  expect(bidPanelTitle(phase1, values)).toBe(title)
})

/**
 * `otherProps` is spread last, so each test overrides only the defaults it cares about.
 */
const panel = (otherProps: Partial<Parameters<typeof BidPanel>[0]>) => (
  <BidPanel
    phase1
    values={[60, 70, 80]}
    hot={100}
    candidates={[]}
    bidder="You"
    isLocal
    canPass={false}
    canConfirm={false}
    on={NOOP_TABLE_HANDLERS}
    {...otherProps}
  />
)

it('a bid can be confirmed only with a trump card', () => {
  const onConfirmBid = vi.fn()
  const on = { ...NOOP_TABLE_HANDLERS, onConfirmBid }
  // Starts with a selected bid and a candidate but no picked card. The button already names the
  // bid, yet a click on it must not reach the handler.
  const { rerender } = render(panel({ on, selected: 80, candidates: [JACK] }))
  const confirm = screen.getByTestId('confirm-bid')
  fireEvent.click(confirm)
  expect([confirm.textContent, onConfirmBid.mock.calls.length]).toEqual(['Confirm 80', 0])
  expect(screen.getByTestId('bid-panel-pick-instruction').textContent).toBe('Select a trump card from your hand')
  rerender(panel({ on, selected: 80, candidates: [JACK], pickedTrump: JACK, canConfirm: true }))
  // The element from the first render is clicked again, so this also relies on the button
  // surviving the rerender.
  fireEvent.click(confirm)
  expect(onConfirmBid).toHaveBeenCalledOnce()
  expect(screen.getByTestId('bid-panel-pick-instruction').textContent).toBe('Trump selected — confirm to lock')
})

it('ignores a pass that was meant for the previous bid, and keeps the focus on the button', () => {
  vi.useFakeTimers()
  const onPassBid = vi.fn()
  const renderBidPanel = (values: number[]) =>
    panel({ values, canPass: true, on: { ...NOOP_TABLE_HANDLERS, onPassBid } })
  const { rerender } = render(renderBidPanel([120, 130]))
  const pass = screen.getByTestId('pass-bid')
  // Time passes before the values change, so the click below comes right after the new bid but not
  // right after the first render.
  act(() => vi.advanceTimersByTime(100))
  pass.focus()
  rerender(renderBidPanel([130]))
  fireEvent.click(pass)
  expect(onPassBid).not.toHaveBeenCalled()
  // The same button accepts a pass again once 350 ms have gone by since the ignored click.
  act(() => vi.advanceTimersByTime(350))
  fireEvent.click(pass)
  expect([onPassBid.mock.calls.length, document.activeElement]).toEqual([1, pass])
})

it('moves the keyboard focus to another value when a higher bid removes the focused one', async () => {
  const renderBidPanel = (values: number[]) => panel({ phase1: false, values, canPass: true })
  const { rerender } = render(renderBidPanel([120, 130]))
  // The focus does not have to move during the render itself, so the expectation is repeated until
  // it holds.
  const expectFocus = (id: string) => vi.waitFor(() => expect(document.activeElement).toBe(screen.getByTestId(id)))
  // `fireEvent` only dispatches the event and does not perform the browser's own Tab movement. The
  // focus on 120 therefore has to come from the code under test.
  fireEvent.keyDown(document.body, { key: 'Tab' })
  await expectFocus('bid-btn-120')
  rerender(renderBidPanel([130]))
  await expectFocus('bid-btn-130')
})

it('does not take the focus from a player who is typing in the chat', async () => {
  const table = (isAsked: boolean) => (
    <>
      <input aria-label="Chat" />
      {isAsked && <OpenClosedModal isLocal bidder="You" on={NOOP_TABLE_HANDLERS} />}
    </>
  )
  const { rerender } = render(table(false))
  const chat = screen.getByLabelText('Chat')
  chat.focus()
  rerender(table(true))
  // A plain wait is needed, because `waitFor` would succeed at once while the focus is still in
  // the chat.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(document.activeElement).toBe(chat)
  // Leaving the chat is enough for the dialog to get the focus, without another render. The
  // request is postponed, not dropped.
  chat.blur()
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByTestId('open-closed-modal')))
})

it('a player without a legal value can still pass', () => {
  // Silences the expected warning and counts it: the empty list of values must be reported exactly
  // once.
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  render(panel({ values: [], canPass: true }))
  expect(screen.getByTestId('bid-panel-empty-fallback').textContent).toContain('tap Pass')
  expect(screen.getByTestId<HTMLButtonElement>('pass-bid').disabled).toBe(false)
  expect(warn).toHaveBeenCalledOnce()
})

it('keeps the focus in the trump dialog, which Escape does not close', async () => {
  const onChooseOpenClosed = vi.fn()
  render(<OpenClosedModal isLocal bidder="You" timerSec={7} on={{ onChooseOpenClosed }} />)
  const modal = screen.getByTestId('open-closed-modal')
  expect(modal.textContent).toContain('⏱ 0:07')
  // Tab must wait for this. The dialog redirects the key only if the panel itself or an outermost
  // button has the focus.
  await vi.waitFor(() => expect(document.activeElement).toBe(modal))
  fireEvent.keyDown(modal, { key: 'Escape' })
  fireEvent.keyDown(modal, { key: 'Tab' })
  expect(document.activeElement).toBe(screen.getByTestId('tcp-open'))
  screen.getByTestId('tcp-closed').focus()
  // "Closed" is the last button, so Tab wraps around to the first one.
  fireEvent.keyDown(screen.getByTestId('tcp-closed'), { key: 'Tab' })
  expect(document.activeElement).toBe(screen.getByTestId('tcp-open'))
  fireEvent.click(screen.getByTestId('tcp-closed'))
  // Comparing the whole list of calls also proves that Escape and Tab did not choose anything.
  expect(onChooseOpenClosed.mock.calls).toEqual([['CLOSED']])
})

it('after a trump card is selected, the keyboard focus moves to "Closed"', async () => {
  // With candidates, the panel itself does not take the focus. Only the picked card triggers the
  // request that focuses "Closed".
  const modal = (pickedTrump?: typeof JACK) => (
    <OpenClosedModal isLocal bidder="You" on={NOOP_TABLE_HANDLERS} candidates={[JACK]} pickedTrump={pickedTrump} />
  )
  // Both key presses happen at the same time, however slow the machine is.
  const now = vi.spyOn(performance, 'now').mockReturnValue(performance.now())
  onTestFinished(() => now.mockRestore())
  const { rerender } = render(modal())
  fireEvent.keyDown(document.body, { key: 'Enter' })
  rerender(modal(JACK))
  const closed = screen.getByTestId('tcp-closed')
  await vi.waitFor(() => expect(document.activeElement).toBe(closed))
  // The second half of a double key press does not confirm the trump.
  expect(fireEvent.keyDown(closed, { key: 'Enter' })).toBe(false)
})

it('offers only a closed trump if the rules require it', () => {
  const closedOnlyTexts = {
    title: 'Lock it',
    bidderText: (s: number) => `${s} s`,
    otherPlayersText: (b: string) => `${b} locks`,
  }
  const profile: TableRuleProfile = { ...VELMORA304_TABLE_PROFILE, closedOnlyTexts }
  const modal = (isLocal: boolean) => (
    <RuleProfileContext value={profile}>
      <OpenClosedModal isLocal={isLocal} bidder="Arjun" on={NOOP_TABLE_HANDLERS} openAllowed={false} />
    </RuleProfileContext>
  )
  const { rerender } = render(modal(true))
  expect(screen.getByTestId('open-closed-modal').dataset.openAllowed).toBe('false')
  expect(screen.queryByTestId('tcp-open')).toBeNull()
  // Without `timerSec` the text function receives 10. The resulting "10 s" has no space before the
  // number, so it is not split and stays in the visible part.
  expect(screen.queryByText('10 s')).not.toBeNull()
  // The same props for another player switch to the waiting dialog, which takes its title from
  // `otherPlayersText`.
  rerender(modal(false))
  expect(screen.queryByText('Arjun locks')).not.toBeNull()
})

// The second and third cases change only the id, which is enough to get two tiles. No owner name
// is passed, so the label falls back to seat P4, unless the card belongs to the local player.
it.each([
  { openingCard: JACK, trumpCard: JACK, tiles: ['P4 · Opening card · Trump card'] },
  { openingCard: { ...JACK, id: '9s' }, trumpCard: JACK, tiles: ['Opening card', "P4's trump card"] },
  { openingCard: { ...JACK, id: '9s' }, trumpCard: JACK, isMine: true, tiles: ['Opening card', 'Your trump card'] },
  { openingCard: undefined, trumpCard: undefined, tiles: [] },
])('shows the cards that opened the trump: $tiles', ({ openingCard, trumpCard, isMine, tiles }) => {
  // Missing cards are left out of the props altogether instead of being passed as undefined.
  const cards = { ...(openingCard && { openingCard }), ...(trumpCard && { trumpCard, trumpOwner: 'P4' as const }) }
  render(<TrumpRevealCeremony suit="spades" isFinalTrick={false} isMine={isMine} {...cards} />)
  const row = screen.queryByTestId('trump-reveal-cards')
  // Without cards there is no row, and the fallback turns that into an empty list of captions.
  expect([...(row?.children ?? [])].map((tile) => tile.lastElementChild?.textContent)).toEqual(tiles)
})

it('the notice about a bid disappears after its countdown, the one about an open trump stays at 0', () => {
  // The clock starts at 10,000 ms and both notices end at 11,500 ms. The remaining 1.5 s are shown
  // as 2 seconds, and after 600 ms the remaining 0.9 s are shown as 1.
  vi.useFakeTimers({ now: 10_000 })
  const bid = { bidder: 'P2', bidderTeam: 'B', bid: 90, source: 'FIRST_4_CARDS', untilMs: 11_500 } as const
  render(
    <>
      <BidResultNotice notice={bid} bidderName="" localTeam="A" localSeat="P1" />
      <TrumpOpeningNotice notice={{ owner: 'P3', untilMs: 11_500 }} ownerName="" />
    </>,
  )
  const notice = screen.getByTestId('bid-result-notice')
  expect(notice.getAttribute('aria-label')).toBe('P2 Player — Opponents won the bid — 90')
  expect(screen.getByTestId('bid-result-notice-countdown').textContent).toBe('2 seconds')
  act(() => vi.advanceTimersByTime(600))
  expect(screen.getByTestId('bid-result-notice-countdown').textContent).toBe('1 second')
  // At 11,600 ms the end has passed. The bid notice returns null at 0 seconds, while the trump
  // notice has no such check and waits for its parent to remove it.
  act(() => vi.advanceTimersByTime(1000))
  expect(screen.queryByTestId('bid-result-notice')).toBeNull()
  expect(screen.getByTestId('trump-opening-notice').textContent).toContain('Ceremony — 0 seconds')
})
