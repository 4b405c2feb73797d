/*
 * Shows a banner with the trump suit for a fixed time and then hides it by itself. A change of the
 * suit or of the counter runs the effect, which shows the banner and starts a single timer. When
 * the timer fires, it hides the banner first and then tells the parent.
 */
import { useEffect, useRef, useState } from 'react'
import { isRedSuitLetter, SUIT_LETTER_GLYPHS, type SuitLetter, toSuitWord } from '../../cardart/suitLetters'
import { SUIT_NAMES } from '../../engine/rules/cards'
import './TrumpRevealCinematic.css'

export const TRUMP_REVEAL_BANNER_MS = 1500

interface TrumpRevealCinematicProps {
  suit: SuitLetter | null
  /** A counter. The banner is shown again whenever its value changes. */
  fireKey: number
  onDismiss?: () => void
}

/** A banner that announces the trump suit when it is revealed. */
export function TrumpRevealCinematic({ suit, fireKey, onDismiss }: TrumpRevealCinematicProps) {
  const [isShown, setShown] = useState(false)
  const dismiss = useRef(onDismiss)
  // Kept in a ref, so that the timer calls the callback of the latest render and a new function
  // from the parent does not restart the time.
  dismiss.current = onDismiss
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key alone shows the banner again
  useEffect(() => {
    if (!suit) return
    setShown(true)
    const timer = setTimeout(() => {
      setShown(false)
      dismiss.current?.()
    }, TRUMP_REVEAL_BANNER_MS)
    // If the counter changes after 1000 ms, the old timer is cancelled. Otherwise it would hide
    // the new banner after only 500 ms.
    return () => clearTimeout(timer)
  }, [suit, fireKey])

  if (!suit || !isShown) return null
  const name = SUIT_NAMES[toSuitWord(suit)]
  return (
    <div
      key={fireKey}
      className="pt-trump-reveal-overlay pt-veiled"
      data-testid="trump-reveal-cinematic"
      data-suit={suit}
      role="status"
      aria-live="off"
      aria-label={`Trump revealed: ${name}`}
    >
      <div className="pt-trump-reveal-panel">
        <b className="pt-sign v-sheen">TRUMP REVEALED</b>
        <span className="pt-trump-reveal-emblem v-sheen" data-red={isRedSuitLetter(suit) || undefined} translate="no">
          {SUIT_LETTER_GLYPHS[suit]}
        </span>
        <strong>{name}</strong>
      </div>
    </div>
  )
}
