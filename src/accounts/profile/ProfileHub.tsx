/*
 * Shows the start page of the profile as a list with one tile per entry of `PROFILE_SECTIONS`, in
 * the order of that array. A click passes the section's id up through `onOpen`; nothing is opened
 * here, so the parent decides what follows. When the parent hands the last section back as
 * `cameFrom`, the matching tile is marked for focus.
 */
import { HeroHead } from '../../shell/controls/HeroHead'
import { HubTile } from '../../shell/controls/HubTile'
import { TileGrid } from '../../shell/controls/TileGrid'
import { PROFILE_SECTIONS, type ProfileSectionId } from './profileSections'
import { useFocusOnMount } from './useFocusOnMount'
import './ProfileHub.css'

type ProfileHubProps = {
  onOpen: (section: ProfileSectionId) => void
  /** The section from which the player has just returned. */
  cameFrom?: ProfileSectionId | null
}

/** Overview of the profile, with links to its sections. */
export function ProfileHub({ onOpen, cameFrom }: ProfileHubProps) {
  return (
    <section className="profile-hub" data-testid="profile-hub" aria-label="Profile section overview">
      <HeroHead
        title={<span data-testid="profile-overview-title">Your Profile</span>}
        subtitle="Tap a section to open it — identity, achievements, or match history."
      />
      <TileGrid as="ul" data-testid="profile-section-grid">
        {PROFILE_SECTIONS.map((section) => (
          <li key={section.id}>
            <SectionTile section={section} isFocused={section.id === cameFrom} onOpen={onOpen} />
          </li>
        ))}
      </TileGrid>
    </section>
  )
}

type SectionTileProps = {
  section: (typeof PROFILE_SECTIONS)[number]
  /**
   * True for the tile whose id equals `cameFrom`. If that is null or undefined, no tile matches.
   */
  isFocused: boolean
  onOpen: ProfileHubProps['onOpen']
}

/**
 * A component of its own because it calls a hook for its tile, and hooks must not be called in the
 * `map` callback of `ProfileHub`.
 */
const SectionTile = ({ section: { id, title, summary, icon }, isFocused, onOpen }: SectionTileProps) => (
  <HubTile
    ref={useFocusOnMount<HTMLButtonElement>(isFocused)}
    {...{ icon, heading: title, text: summary }}
    aria-label={`${title} — open section`}
    data-testid={`profile-section-card-${id}`}
    onClick={() => onOpen(id)}
  >
    <span className="profile-hub-call">View →</span>
  </HubTile>
)
