/*
 * Renders the consent question with a policy link and three buttons, and keeps no state of its
 * own. Rejecting or accepting reports a complete set of choices through `onAnswer`, while the
 * settings button only asks the parent to open the detailed dialog. The policy address comes from
 * the current product at each render, so the parent must render the banner again when the product
 * changes.
 */
import type { Ref } from 'react'
import { Button } from '../controls/Button'
import { Link } from '../history/Link'
import { RETURNS_ON_BACK } from '../history/returnsOnBack'
import { currentProduct } from '../product/product'
import type { CookieChoices } from './CookieSettings'
import './CookieConsent.css'

type CookieBannerProps = {
  /**
   * Gives the parent the `section` element, which `CookieConsent` passes on to reserve space for
   * the banner.
   */
  ref?: Ref<HTMLElement>
  /**
   * Opening the settings is not an answer, so nothing is saved by it.
   */
  onOpenSettings: () => void
  /**
   * Receives both categories every time. Rejecting is an answer too: it sends two `false` values,
   * which differ from the `null` that means the player has not answered.
   */
  onAnswer: (choices: CookieChoices) => void
}

/** Asks which optional cookies the player accepts. */
export const CookieBanner = ({ ref, onOpenSettings, onAnswer }: CookieBannerProps) => (
  <section ref={ref} className="cookie-consent" aria-label="Cookie consent" data-testid="cookie-consent">
    <div className="cookie-consent-inner">
      <div className="cookie-consent-words">
        <h2 className="v-heading">Your privacy</h2>
        <p className="v-note">
          <span className="cookie-consent-story">
            We use strictly-necessary cookies to keep you signed in and remember your language. Optional analytics +
            marketing cookies help us measure adoption.{' '}
          </span>
          <Link
            className="cookie-consent-policy"
            to={`${currentProduct().routes.privacy}#cookies`}
            state={RETURNS_ON_BACK}
            data-testid="cookie-consent-policy"
          >
            Cookie policy →
          </Link>
        </p>
      </div>
      <div className="cookie-consent-buttons">
        <Button data-testid="cookie-consent-settings" onClick={onOpenSettings}>
          Settings
        </Button>
        <Button data-testid="cookie-consent-reject" onClick={() => onAnswer({ analytics: false, marketing: false })}>
          Reject all
        </Button>
        <Button
          tone="gold"
          data-testid="cookie-consent-accept"
          onClick={() => onAnswer({ analytics: true, marketing: true })}
        >
          Accept all
        </Button>
      </div>
    </div>
  </section>
)
