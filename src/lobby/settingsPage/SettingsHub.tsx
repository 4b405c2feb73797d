import { useFocusOnMount } from '../../accounts/profile/useFocusOnMount'
import { HubTile, HubTileLink } from '../../shell/controls/HubTile'
import { TileGrid } from '../../shell/controls/TileGrid'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { SoonPill } from '../settingsKit/SettingsRow'
import { SETTINGS_HUB_CARDS, type SettingsHubCard } from './settingsHubCards'
import './SettingsHub.css'

type SettingsHubProps = {
  onOpen: (cardId: string) => void
  /** Id of the settings card whose page was just closed. This card gets the focus. */
  lastOpenedId: string | null
}

/** The start page of the settings, with a card for each group of settings. */
export function SettingsHub({ onOpen, lastOpenedId }: SettingsHubProps) {
  return (
    <div className="v-body settings-hub" data-testid="settings-hub">
      <TileGrid role="list" aria-label="Settings sections" data-testid="settings-hub-grid">
        {SETTINGS_HUB_CARDS.map((card) => (
          <div key={card.id} role="listitem">
            <HubCard card={card} isFocused={card.id === lastOpenedId} onOpen={() => onOpen(card.id)} />
          </div>
        ))}
      </TileGrid>
      <SocialFollowFooter testId="settings-social-follow" />
    </div>
  )
}

type HubCardProps = { card: SettingsHubCard; isFocused: boolean; onOpen: () => void }

function HubCard({ card, isFocused, onOpen }: HubCardProps) {
  const { title, description, icon, testId, route, comingSoon } = card
  const button = useFocusOnMount<HTMLButtonElement>(isFocused)
  const label = `${title} — ${description}`
  const tileContent = { icon, heading: title, text: description, 'data-testid': testId }
  if (route) return <HubTileLink {...tileContent} to={route} data-route={route} aria-label={label} />
  if (comingSoon)
    return (
      <HubTile
        {...tileContent}
        disabled
        aria-disabled="true"
        data-coming-soon="true"
        title="Coming soon"
        aria-label={`${label} — coming soon`}
      >
        <span className="settings-hub-soon" aria-hidden="true">
          <SoonPill />
        </span>
      </HubTile>
    )
  return <HubTile {...tileContent} ref={button} aria-label={label} onClick={onOpen} />
}
