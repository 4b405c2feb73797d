/*
 * Renders the profile sections as a grid of tiles that link to places on the same page. The table
 * of sections feeds both the tiles and the id type with which `KestaniProfilePanel` restricts its
 * `section`.
 */
import { TileGrid } from '../../shell/controls/TileGrid'
import '../../shell/controls/HubTile.css'
import './ProfileSectionLinks.css'

/** The sections of the profile page, with their element ids. */
const KESTANI_PROFILE_SECTIONS = [
  { id: 'identity', title: 'Identity', summary: 'Display name & sign-in.', icon: '◆' },
  { id: 'stats', title: 'Stats', summary: 'Matches, tricks & win rate.', icon: '▤' },
  { id: 'achievements', title: 'Achievements', summary: 'Milestones earned in Kestani 29.', icon: '♛' },
  { id: 'matches', title: 'Matches', summary: 'Recent results & rivalries.', icon: '▥' },
] as const

/**
 * A union of the literal ids in the table. Renaming one there makes each panel that still passes
 * the old id fail the type check.
 */
export type KestaniProfileSectionId = (typeof KESTANI_PROFILE_SECTIONS)[number]['id']

/**
 * The `href` must match the element id that `KestaniProfilePanel` builds: `stats` leads to
 * `#kestani29-profile-stats`.
 */
export const ProfileSectionLinks = () => (
  <TileGrid as="ul" className="k29-profile-jumps" data-testid="kestani29-profile-section-grid">
    {KESTANI_PROFILE_SECTIONS.map(({ id, title, summary, icon }) => (
      <li key={id}>
        <a
          className="v-card v-tile v-hub-tile"
          data-lifts
          href={`#kestani29-profile-${id}`}
          aria-label={`Jump to ${title} section`}
          data-testid={`kestani29-profile-section-card-${id}`}
        >
          <span className="v-hub-sign" aria-hidden="true">
            {icon}
          </span>
          <strong className="v-hub-title">{title}</strong>
          <span className="v-hub-text">{summary}</span>
        </a>
      </li>
    ))}
  </TileGrid>
)
