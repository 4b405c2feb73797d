import { type CSSProperties, type RefObject, useRef } from 'react'
import { tableHintSettings } from '../../lobby/tableHintSettings'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { hasFocusJustMoved } from '../../table/hand/requestFocus'
import { useFocusOnRequest } from '../../table/hand/useFocusOnRequest'
import { ZozeCardFace } from '../cards/ZozeCardFace'
import type { ZozeCard } from '../rules/zozeCards'
import './ZozeHand.css'

interface ZozeHandProps {
  hand: readonly ZozeCard[]
  /** The cards that can be played now. Empty if it is not the player's turn. */
  playableCards: readonly ZozeCard[]
  /** Identifies the player's turn. The focus moves to the hand whenever this value changes. */
  turn: string
  isHidden: boolean
  onPlay: (card: ZozeCard) => void
}

export function ZozeHand({ hand, playableCards, turn, isHidden, onPlay }: ZozeHandProps) {
  const cards = useRef<HTMLDivElement>(null)
  const isMyTurn = playableCards.length > 0
  const { legalHighlight } = useLocalRecord(tableHintSettings)
  useFocusOnTurn(cards, isMyTurn ? turn : null)
  return (
    <div
      ref={cards}
      className="zoze-hand"
      role="group"
      aria-label="Your hand"
      data-testid="zoze-hand"
      data-hidden={isHidden || undefined}
      inert={isHidden}
    >
      {hand.map((card, i) => {
        const isLegal = playableCards.some(({ id }) => id === card.id)
        return (
          <div key={card.id} className="zoze-hand__place" style={fanStyle(i, hand.length)}>
            <ZozeCardFace
              card={card}
              width={56}
              height={82}
              highlighted={legalHighlight && isLegal}
              dimmed={legalHighlight && isMyTurn && !isLegal}
              onClick={isLegal ? () => hasFocusJustMoved() || onPlay(card) : undefined}
              testId={`zoze-hand-card-${card.id}`}
            />
          </div>
        )
      })}
    </div>
  )
}

function fanStyle(index: number, count: number): CSSProperties {
  const style: CSSProperties & Record<`--${string}`, number> = {
    '--index': index,
    '--from-middle': index - (count - 1) / 2,
  }
  return style
}

function useFocusOnTurn(cards: RefObject<HTMLElement | null>, turn: string | null) {
  useFocusOnRequest(turn, () => cards.current?.querySelector<HTMLElement>('[role="button"]'))
}
