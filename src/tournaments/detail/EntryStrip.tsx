import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { CoinGlyph } from '../prizes/CoinGlyph'
import type { EntryStep } from './entryStep'
import './EntryStrip.css'

type EntryStripProps = { step: EntryStep; onEnter: () => void; onRetry?: () => void }

/** The bar below the event's details: the player's partner, the next step, and a button if there is something to do. */
export function EntryStrip({ step, onEnter, onRetry }: EntryStripProps) {
  const { label, note, buttonAction, tone, ariaLabel, price, partner } = step
  return (
    <footer className="edv-strip premium-detail-stage-footer" data-testid="event-detail-cta-strip">
      {partner !== undefined && (
        <>
          <span className="edv-seat" aria-hidden="true">
            👤
          </span>
          <span className="edv-seat" aria-hidden="true" data-partner="">
            👤
          </span>
          <p className="edv-pair v-note v-line">
            <b>You</b> + <span data-testid="event-detail-partner-placeholder">{partner}</span>
          </p>
        </>
      )}
      <p className="edv-foot v-note" data-testid="event-detail-cta-foot">
        {note}
      </p>
      {buttonAction ? (
        <Button
          tone={tone}
          className="edv-enter"
          aria-label={ariaLabel}
          data-disabled={tone !== 'gold'}
          data-entered={tone === 'green' || undefined}
          data-testid="event-detail-enter"
          onClick={buttonAction === 'enter' ? onEnter : onRetry}
        >
          {label}
          {price && (
            <Chip aria-hidden="true">
              <CoinGlyph />
              {price}
            </Chip>
          )}
        </Button>
      ) : (
        <p
          className="v-row v-heading edv-enter edv-standing"
          data-tone={tone}
          data-disabled="true"
          data-testid="event-detail-enter"
        >
          {label}
        </p>
      )}
    </footer>
  )
}
