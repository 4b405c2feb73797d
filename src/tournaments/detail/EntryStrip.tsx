import { Button } from '../../shell/controls/Button'
import { useToast } from '../../shell/controls/Toast'
import { entryReasonMessage } from '../entry/entryReasons'
import { CoinGlyph } from '../prizes/CoinGlyph'
import type { EnterOffer } from './detailTexts'
import './EntryStrip.css'

type EntryStripProps = {
  offer: EnterOffer
  isEntered: boolean
  /** What an entered player should know by now. */
  rule: string
  onEnter: () => void
}

/** The way into the event: who plays, and the button that asks for a seat. */
export function EntryStrip({ offer, isEntered, rule, onEnter }: EntryStripProps) {
  const [toast, say] = useToast('event-detail-partner-note', 4500)
  const { explanation } = offer
  return (
    <footer className="edv-strip premium-detail-stage-footer" data-testid="event-detail-cta-strip">
      <span className="edv-seat" role="img" aria-label="You">
        👤
      </span>
      <span className="edv-seat" role="img" aria-label="Partner seat empty" data-empty="true">
        +
      </span>
      <p className="edv-pair">
        <b>You</b> + <span data-testid="event-detail-partner-placeholder">choose partner</span>
      </p>
      <Button
        size="small"
        className="edv-pick"
        aria-label="Pick a partner for this event (2v2 pairs — partner required before bracket starts)"
        data-testid="event-detail-pick-partner"
        onClick={() => say('Partners are drawn from the standings when the Open Round ends.')}
      >
        Pick Partner
      </Button>
      <p className="edv-foot" data-testid="event-detail-cta-foot">
        {isEntered ? rule : 'Paid once · no extra round fees'}
      </p>
      {isEntered ? (
        <Button
          tone="green"
          className="edv-enter"
          data-disabled="true"
          data-entered="true"
          data-testid="event-detail-enter"
          onClick={onEnter}
        >
          {entryReasonMessage('ENTERED')}
        </Button>
      ) : (
        <Button
          tone={offer.isOpen ? 'gold' : 'quiet'}
          className="edv-enter"
          aria-label={offer.ariaLabel}
          data-disabled={!offer.isOpen}
          data-testid="event-detail-enter"
          onClick={explanation ? () => say(explanation) : onEnter}
        >
          {offer.label}
          {offer.price && (
            <span className="edv-price" aria-hidden="true">
              <CoinGlyph />
              {offer.price}
            </span>
          )}
        </Button>
      )}
      {toast}
    </footer>
  )
}
