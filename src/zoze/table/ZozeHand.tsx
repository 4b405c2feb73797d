/*
 * Shows the player's cards as a fan and lets the legal ones be played by pointer or keyboard. The
 * list of playable cards decides everything: whether it is the player's turn, which cards react
 * and how they are highlighted. Focus follows the turn, and key presses are filtered before they
 * reach a card.
 */
import { type CSSProperties, type KeyboardEvent, useRef } from 'react'
import { tableHintSettings } from '../../lobby/tableHintSettings'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { isKeyMeantElsewhere } from '../../table/hand/requestFocus'
import { useFocusOnRequest } from '../../table/hand/useFocusOnRequest'
import { useHandFocus } from '../../table/hand/useHandFocus'
import { ZozeCardFace } from '../cards/ZozeCardFace'
import type { ZozeCard } from '../rules/zozeCards'
import './ZozeHand.css'

interface ZozeHandProps {
  hand: readonly ZozeCard[]
  /** The cards that can be played now. Empty if it is not the player's turn. */
  playableCards: readonly ZozeCard[]
  /** Identifies the player's turn. The focus moves to the hand whenever this value changes. */
  turn: string
  /**
   * Makes the hand inert, so that it takes neither focus nor clicks, and marks it for the style
   * sheet.
   */
  isHidden: boolean
  onPlay: (card: ZozeCard) => void
}

export function ZozeHand({ hand, playableCards, turn, isHidden, onPlay }: ZozeHandProps) {
  const cards = useRef<HTMLDivElement>(null)
  // A hand with cards has at least one legal play on its turn, so an empty list can stand for
  // waiting.
  const isMyTurn = playableCards.length > 0
  const { legalHighlight } = useLocalRecord(tableHintSettings)
  // Compares ids, so the two lists need not share the same card objects.
  const isLegal = (card: ZozeCard) => playableCards.some(({ id }) => id === card.id)
  const focusHandlers = useHandFocus(cards, hand, { isBusy: isHidden, isEnabled: isLegal })
  useFocusOnRequest(isMyTurn ? turn : null, () => {
    const find = (selector: string) => cards.current?.querySelector<HTMLElement>(selector)
    // A playable card that already has the focus keeps it, so the player's place is not lost;
    // otherwise the first playable card gets it.
    return find('[data-pressable]:focus') ?? find('[data-pressable]')
  })
  return (
    <div
      ref={cards}
      className="zoze-hand"
      role="group"
      aria-label="Your hand"
      data-testid="zoze-hand"
      data-hidden={isHidden || undefined}
      inert={isHidden}
      {...focusHandlers}
      onKeyDownCapture={(event) => {
        // This prop comes after the spread and replaces the handler of the same name in
        // focusHandlers, so that one has to be called here.
        focusHandlers.onKeyDownCapture(event)
        ignoreStrayKey(event)
      }}
    >
      {hand.map((card, i) => (
        <div key={card.id} className="zoze-hand__place" style={fanStyle(i, hand.length)} data-card-id={card.id}>
          <ZozeCardFace
            card={card}
            width={56}
            height={82}
            highlighted={legalHighlight && isLegal(card)}
            dimmed={legalHighlight && isMyTurn && !isLegal(card)}
            onClick={() => isLegal(card) && onPlay(card)}
            disabled={!isLegal(card)}
            testId={`zoze-hand-card-${card.id}`}
          />
        </div>
      ))}
    </div>
  )
}

/** A key that was probably not meant for the focused card must not play it. */
function ignoreStrayKey(event: KeyboardEvent) {
  // Enter and the space bar are the keys that press a focused button; others pass through.
  if (event.key !== 'Enter' && event.key !== ' ') return
  if (!isKeyMeantElsewhere(event.key)) return
  // Prevents the click that the browser would make from the key. Stopping the event in the capture
  // phase also keeps it from handlers on the card.
  event.preventDefault()
  event.stopPropagation()
}

function fanStyle(index: number, count: number): CSSProperties {
  // The wider type is needed because CSSProperties does not accept custom properties. The distance
  // from the middle is negative on the left: 13 cards run from -6 to 6, two cards get -0.5 and
  // 0.5, and a single card gets 0.
  const style: CSSProperties & Record<`--${string}`, number> = {
    '--index': index,
    '--from-middle': index - (count - 1) / 2,
  }
  return style
}
