/*
 * Draws a card with the player's portrait, name, a status badge and at most one action. `status`
 * selects the badge's text and colour, and the caller supplies all other texts. The action is a
 * button if `onCtaClick` is set and otherwise a link if `ctaTo` is set.
 */
import type { ReactNode } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Panel } from '../../shell/controls/Panel'
import { Portrait } from '../../shell/controls/Portrait'

type SettingsIdentityCardProps = {
  status: 'authed' | 'guest' | 'disabled'
  headline: string
  sub: ReactNode
  avatarUrl: string | null
  /** Letter that is shown if the player has no avatar. */
  avatarInitial: string
  badgeLabel?: string
  /**
   * Without this label there is no action, even if a handler or a path is set.
   */
  ctaLabel?: string
  onCtaClick?: () => void
  ctaTo?: string
  ctaVariant?: 'primary' | 'muted'
  testId?: string
}

const BADGE_LABELS = { authed: 'Signed in', guest: 'Guest mode', disabled: 'Sign-in unavailable' }

/**
 * `undefined` leaves the badge of a disabled sign-in without a tone of its own.
 */
const BADGE_TONES = { authed: 'good', guest: 'gold', disabled: undefined } as const

/** Shows the player's name and status, with a link to change them. */
export function SettingsIdentityCard(props: SettingsIdentityCardProps) {
  const { status, headline, sub, avatarUrl, avatarInitial, ctaLabel, onCtaClick, ctaTo } = props
  const { ctaVariant = 'primary', testId = 'settings-identity-card' } = props
  // A given `badgeLabel` wins, even an empty one, because `??` skips only `null` and `undefined`.
  // The last fallback matters only if a status outside the type arrives at run time.
  const badge = props.badgeLabel ?? BADGE_LABELS[status] ?? BADGE_LABELS.guest
  // Shared by the button and the link, so both look the same and have the same test id.
  const cta = {
    size: 'small',
    tone: ctaVariant === 'primary' ? 'green' : 'quiet',
    'data-variant': ctaVariant,
    'data-testid': `${testId}-cta`,
  } as const
  return (
    <Panel className="sp-identity" data-status={status} data-testid={testId}>
      <Portrait photo={avatarUrl} letter={avatarInitial} aria-hidden="true" />
      <div>
        <h3 className="v-heading v-line">{headline}</h3>
        <div className="v-note">
          <Chip tone={BADGE_TONES[status]} role="status" aria-label={badge} data-status={status}>
            {badge}
          </Chip>{' '}
          {sub}
        </div>
      </div>
      {ctaLabel &&
        (onCtaClick ? (
          <Button {...cta} onClick={onCtaClick}>
            {ctaLabel}
          </Button>
        ) : (
          ctaTo && (
            <ButtonLink {...cta} to={ctaTo}>
              {ctaLabel}
            </ButtonLink>
          )
        ))}
    </Panel>
  )
}
