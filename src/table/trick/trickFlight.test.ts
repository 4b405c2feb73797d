// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { saveReleasePosition } from '../hand/playedCardPosition'
import { flightStart } from './trickFlight'

it('the animation starts where the player released the card, also for a card that is face down', () => {
  document.body.innerHTML = '<div class="pt-artboard"><i></i></div>'
  const [board, card] = document.querySelectorAll<HTMLElement>('div, i')
  vi.spyOn(board, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 932, 430))
  vi.spyOn(card, 'getBoundingClientRect').mockReturnValue(new DOMRect(446, 213, 40, 40))
  // The mocked card's centre is 466, 233 (446 + 20, 213 + 20). Released there with width 61 and
  // angle 0, it needs no offset, turn or scaling.
  saveReleasePosition('J-spades', card, 61, 0)
  const restingPosition = { dx: 0, dy: 0, turn: 0, scale: 1 }
  expect(flightStart('J-spades', 'bottom', false)).toEqual(restingPosition)
  // A closed card finds the release position under another id, but only at the bottom; other cards
  // start at a seat.
  expect(flightStart('closed', 'bottom', true)).toEqual(restingPosition)
  expect(flightStart('9-hearts', 'bottom', false)).not.toEqual(restingPosition)
  expect(flightStart('closed', 'left', true)).not.toEqual(restingPosition)
})
