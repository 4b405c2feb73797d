/*
 * Renders a heading above one icon button for each platform in `SOCIAL_PLATFORMS`. The platform's
 * entry in `SOCIAL_LINKS` decides the button's state during rendering: a configured entry opens
 * its URL in a new window, and a "coming-soon" entry disables the button and adds a small "Soon"
 * label.
 */
import { Eyebrow } from '../controls/Eyebrow'
import { currentProduct } from '../product/product'
import { SOCIAL_LINKS, SOCIAL_PLATFORM_LABELS, SOCIAL_PLATFORMS } from '../product/socialLinks'
import { openInNewWindow } from '../sharing/messengers'
import { SocialIcon } from './SocialIcon'
import '../controls/controls.css'
import './SocialFollowFooter.css'

type SocialFollowFooterProps = { variant?: 'row' | 'compact'; heading?: string; testId?: string }

const CLASS = 'social-follow-footer'

/** Links to the game's social media profiles. Platforms without a profile are marked as "coming soon". */
export function SocialFollowFooter({ variant = 'row', heading, testId = CLASS }: SocialFollowFooterProps) {
  // Also begins the accessible label of each active button, even if `heading` replaces the visible
  // title.
  const followText = `Follow ${currentProduct().name}`
  // Only a missing heading falls back to this text. An empty one is kept and hides the heading
  // element.
  const title = heading ?? followText
  return (
    <div className={`${CLASS} ${CLASS}--${variant}`} data-testid={testId} data-variant={variant}>
      {title && <Eyebrow data-testid={`${testId}-heading`}>{title}</Eyebrow>}
      <ul className={`${CLASS}__row`}>
        {SOCIAL_PLATFORMS.map((platform) => {
          const entry = SOCIAL_LINKS[platform]
          const label = SOCIAL_PLATFORM_LABELS[platform]
          const isSoon = entry.kind === 'coming-soon'
          // Serves as both tooltip and accessible label, because the visible "Soon" is hidden from
          // screen readers.
          const comingSoonText = `${label} — coming soon`
          return (
            <li key={platform}>
              <button
                type="button"
                className={`v-button ${CLASS}__btn ${CLASS}__btn--${platform}${isSoon ? ` ${CLASS}__btn--coming-soon` : ''}`}
                data-testid={`social-follow-${platform}`}
                data-status={entry.kind}
                disabled={isSoon}
                aria-disabled={isSoon || undefined}
                aria-label={isSoon ? comingSoonText : `${followText} on ${label}`}
                title={isSoon ? comingSoonText : `Follow on ${label}`}
                onClick={() => entry.kind === 'configured' && openInNewWindow(entry.url)}
              >
                <SocialIcon platform={platform} />
                {isSoon && (
                  <span className={`${CLASS}__pill`} aria-hidden="true">
                    Soon
                  </span>
                )}
              </button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
