import { Link } from 'react-router'
import { useFocusOnArrival } from '../../accounts/profile/useFocusOnArrival'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { SoonPill } from '../settingsKit/SettingsRow'
import { SETTINGS_HUB_CARDS, type SettingsHubCard } from './settingsHubCards'
import './SettingsHub.css'

type SettingsHubProps = {
  onOpen: (cardId: string) => void
  /** The card whose page the player has just left. */
  cameFrom: string | null
}

/** The way into every setting. */
export function SettingsHub({ onOpen, cameFrom }: SettingsHubProps) {
  return (
    <div className="settings-hub" data-testid="settings-hub">
      <div className="settings-hub-grid" role="list" aria-label="Settings sections" data-testid="settings-hub-grid">
        {SETTINGS_HUB_CARDS.map((card) => (
          <div key={card.id} role="listitem">
            <HubCard card={card} isFocused={card.id === cameFrom} onOpen={() => onOpen(card.id)} />
          </div>
        ))}
      </div>
      <SocialFollowFooter testId="settings-social-follow" />
    </div>
  )
}

type HubCardProps = { card: SettingsHubCard; isFocused: boolean; onOpen: () => void }

function HubCard({ card, isFocused, onOpen }: HubCardProps) {
  const { title, description, icon, testId, route, comingSoon } = card
  const button = useFocusOnArrival<HTMLButtonElement>(isFocused)
  const label = `${title} — ${description}`
  const marks = { className: 'settings-hub-card', 'data-testid': testId }
  const face = (
    <>
      <span className="settings-hub-icon" aria-hidden="true">
        {icon}
      </span>
      <span className="settings-hub-title">{title}</span>
      <span className="settings-hub-text">{description}</span>
    </>
  )
  if (route)
    return (
      <Link {...marks} to={route} data-route={route} aria-label={label}>
        {face}
      </Link>
    )
  if (comingSoon)
    return (
      <button
        {...marks}
        type="button"
        disabled
        aria-disabled="true"
        data-coming-soon="true"
        title="Coming soon"
        aria-label={`${label} — coming soon`}
      >
        {face}
        <span className="settings-hub-soon" aria-hidden="true">
          <SoonPill />
        </span>
      </button>
    )
  return (
    <button {...marks} ref={button} type="button" aria-label={label} onClick={onOpen}>
      {face}
    </button>
  )
}
