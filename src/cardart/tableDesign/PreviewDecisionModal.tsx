/*
 * Asks the winner of the bidding whether to reveal the trump suit or keep it hidden, and reports
 * the id of the clicked choice.
 */
import { formatPreviewSeconds } from './formatPreviewSeconds'
import './PreviewDecisionModal.css'

/**
 * The order here is the order of the buttons. `as const` keeps the ids literal, so `onChoose`
 * accepts exactly "open" or "closed".
 */
const CHOICES = [
  { id: 'open', name: 'Open', effect: 'Reveal trump · Standard payout' },
  { id: 'closed', name: 'Closed', effect: 'Hidden trump · Bonus on success' },
] as const

interface PreviewDecisionModalProps {
  bidValue: number
  secondsLeft: number
  onChoose?: (choice: (typeof CHOICES)[number]['id']) => void
}

/**
 * The remaining time is only displayed. `onChoose` runs on a click and not when the time reaches
 * zero, so the default that the text mentions has to be applied elsewhere.
 */
export function PreviewDecisionModal({ bidValue, secondsLeft, onChoose }: PreviewDecisionModalProps) {
  return (
    <div className="vp-cover" data-testid="v304-decision-modal">
      <section className="vp-decision vp-plate">
        <p className="vp-eyebrow">You won the bid · {bidValue}</p>
        <h2>Open or keep closed?</h2>
        <p>
          Reveal the trump suit to all players, or keep it concealed for higher reward and risk. Defaults to{' '}
          <b>closed</b> if no choice is made.
        </p>
        <p className="vp-decision__clock">{formatPreviewSeconds(secondsLeft)} remaining</p>
        <div>
          {CHOICES.map(({ id, name, effect }) => (
            <button key={id} type="button" data-testid={`v304-choice-${id}`} onClick={() => onChoose?.(id)}>
              <strong>{name}</strong>
              <span>{effect}</span>
            </button>
          ))}
        </div>
      </section>
    </div>
  )
}
