/*
 * Turns a step's highlight into a CSS selector, measures the matching element and draws a ring
 * over it. The stage uses the same selector to move the keyboard focus, so a changed test id
 * affects both.
 */
import type { TutorialHighlight } from './tutorialFrame'
import { useTargetBox } from './useTargetBox'
import './CoachHighlightRing.css'

export function highlightSelector(highlight: TutorialHighlight): string | null {
  switch (highlight.kind) {
    case 'none':
      return null
    case 'region':
      return `[data-testid="${highlight.testid}"]`
    case 'bid-value':
      return `[data-testid="bid-btn-${highlight.value}"]`
    case 'card-in-hand':
    // Both kinds point at a card in the hand: card S-J gives `hand-card-S-J`.
    case 'trump-pick':
      return `[data-testid="hand-card-${highlight.cardId}"]`
  }
}

/** Draws a ring around the element that the coach refers to. The ring ignores pointer events. */
export function CoachHighlightRing({ highlight }: { highlight: TutorialHighlight }) {
  const selector = highlightSelector(highlight)
  const targetBox = useTargetBox(selector)
  // The hook above must run on each render, so this exit comes after it, even without a selector.
  if (!selector || !targetBox) return null
  return (
    <div
      className="l304-ring"
      style={{ ...targetBox }}
      data-testid="l304v2-highlight-ring"
      data-target-kind={highlight.kind === 'region' ? 'region' : 'card'}
      data-target-selector={selector}
      aria-hidden="true"
    />
  )
}
