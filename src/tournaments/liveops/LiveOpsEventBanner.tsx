/*
 * Shows the promotion that is active now, with its colours, countdown and optional link. The outer
 * component follows the minute clock and picks the event; its re-renders also refresh the
 * countdown, which is computed while the inner component renders. A dismissal is kept twice: in
 * component state for the banner on screen, and in storage under the event id for later mounts.
 */
import { type CSSProperties, useState } from 'react'
import { ButtonLink } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { LIVEOPS_PALETTES, type LiveOpsBannerEvent } from './liveOpsCatalogue'
import { dismissLiveOpsEvent, isLiveOpsEventDismissed, liveOpsCountdownText } from './liveOpsEvents'
import { useCurrentLiveOpsEvent } from './useCurrentLiveOpsEvent'
import './LiveOpsEventBanner.css'

/**
 * `hideDismiss` removes only the button; a banner that was dismissed elsewhere stays hidden.
 */
type BannerProps = { variant?: 'lobby' | 'landing'; hideDismiss?: boolean }

/** A banner for the current promotion, until the player dismisses it. */
export function LiveOpsEventBanner(props: BannerProps) {
  const event = useCurrentLiveOpsEvent()
  // The key mounts a new banner when the event changes. Without it, the dismissed state of one
  // event would also hide the next one while the page stays open.
  return event && <EventBanner key={event.id} event={event} {...props} />
}

/**
 * `CSSProperties` has no custom properties, so the five names are added here. Leaving one out of
 * the returned object is a type error.
 */
type Colours = CSSProperties & Record<`--eb-${'bg-start' | 'bg-mid' | 'bg-end' | 'gold' | 'accent'}`, string>

function coloursOf({ banner }: LiveOpsBannerEvent): Colours {
  const { bgStart, bgMid, bgEnd, gold, accent } = LIVEOPS_PALETTES[banner.palette]
  return {
    '--eb-bg-start': bgStart,
    '--eb-bg-mid': bgMid,
    '--eb-bg-end': bgEnd,
    '--eb-gold': gold,
    '--eb-accent': accent,
  }
}

function EventBanner({ event, variant = 'lobby', hideDismiss }: BannerProps & { event: LiveOpsBannerEvent }) {
  // The initializer reads storage only on mount, not at each minute's update.
  const [isDismissed, setDismissed] = useState(() => isLiveOpsEventDismissed(event.id))
  if (isDismissed) return null
  const { palette, eyebrow, headline, body, cta } = event.banner
  return (
    <div
      className={`pt-eventbanner pt-eventbanner--${variant}`}
      style={coloursOf(event)}
      data-testid="liveops-event-banner"
      data-event-id={event.id}
      data-event-palette={palette}
    >
      <i className="pt-eventbanner-shimmer v-sheen" aria-hidden="true" />
      <div className="pt-eventbanner-words">
        <p className="pt-eventbanner-eyebrow">
          <i aria-hidden="true" />
          {eyebrow} <span>· {liveOpsCountdownText(event)}</span>
        </p>
        <p className="v-heading pt-eventbanner-headline">{headline}</p>
        <p>{body}</p>
      </div>
      {cta && (
        <ButtonLink tone="gold" to={cta.href} data-testid="liveops-event-banner-cta">
          {cta.label} <span aria-hidden="true">→</span>
        </ButtonLink>
      )}
      {!hideDismiss && (
        <CloseButton
          isInHeading
          className="pt-eventbanner-dismiss"
          aria-label="Dismiss event banner"
          data-testid="liveops-event-banner-dismiss"
          onClick={() => {
            dismissLiveOpsEvent(event.id)
            setDismissed(true)
          }}
        />
      )}
    </div>
  )
}
