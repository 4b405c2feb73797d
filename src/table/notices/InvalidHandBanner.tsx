/*
 * Fills a modal with the texts that the rule profile has for the phase of an invalid hand, and
 * counts down to the new deal with seconds supplied by the parent.
 */
import type { InvalidHandPhase } from '../../engine/rules/invalidHands'
import { TableModal } from '../panels/TableModal'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import './InvalidHandBanner.css'

interface InvalidHandBannerProps {
  phase: InvalidHandPhase
  /**
   * If this is missing or 0, the banner says that the cards are being dealt again, without a
   * number, so "0 s" is never shown.
   */
  remainingSeconds?: number
}

/** Explains why the cards are dealt again. */
export function InvalidHandBanner({ phase, remainingSeconds }: InvalidHandBannerProps) {
  const cx = useCx()
  // Every phase needs an entry in the profile, because reading these fields from a missing one
  // would throw. `kind` is shown to the player and is also part of the test id.
  const { kind, title, reason } = useRuleProfile().invalidHandTexts[phase]
  return (
    <TableModal
      label={`The cards are dealt again: ${reason}`}
      className={cx('pt-invalid')}
      testId={`invalid-hand-banner-${kind}`}
    >
      <p className={cx('pt-invalid__eyebrow')}>Hand invalid · {kind} · re-deal</p>
      <h2>{title}</h2>
      <p className={cx('pt-invalid__reason')}>{reason}</p>
      <p className={cx('pt-invalid__clock')} data-testid="invalid-hand-banner-timer">
        ⏱{' '}
        {remainingSeconds ? (
          <>
            Re-dealing in{' '}
            <b data-testid="invalid-hand-banner-secs" translate="no">
              {remainingSeconds}
            </b>
            s · same dealer
          </>
        ) : (
          'Re-dealing · same dealer'
        )}
      </p>
    </TableModal>
  )
}
