/*
 * Renders a list of in-page links to the profile sections, built from one constant table that also
 * supplies the type of the section ids.
 */
import './ProfileJumps.css'

/** The panels of the profile, and the place where each begins. */
const KESTANI_PROFILE_SECTIONS = [
  { id: 'identity', title: 'Identity', summary: 'Display name & sign-in.', icon: '◆' },
  { id: 'stats', title: 'Stats', summary: 'Matches, tricks & win rate.', icon: '▤' },
  { id: 'achievements', title: 'Achievements', summary: 'Milestones earned in Kestani 29.', icon: '♛' },
  { id: 'matches', title: 'Matches', summary: 'Recent results & rivalries.', icon: '▥' },
] as const

/**
 * Derived from the table, where `as const` keeps the literal ids. A new row therefore extends this
 * union by itself.
 */
export type KestaniProfileSectionId = (typeof KESTANI_PROFILE_SECTIONS)[number]['id']

/**
 * Plain anchors with a fragment let the browser scroll without a router. A link works only if an
 * element on the page has the id `kestani29-profile-` plus the section id.
 */
export const ProfileJumps = () => (
  <ul className="k29-profile-jumps" data-testid="kestani29-profile-section-grid">
    {KESTANI_PROFILE_SECTIONS.map(({ id, title, summary, icon }) => (
      <li key={id}>
        <a
          className="v-card v-tile"
          data-lifts
          href={`#kestani29-profile-${id}`}
          aria-label={`Jump to ${title} section`}
          data-testid={`kestani29-profile-section-card-${id}`}
        >
          <i aria-hidden="true">{icon}</i>
          <b>{title}</b>
          <small>{summary}</small>
        </a>
      </li>
    ))}
  </ul>
)
