import { PROFILE_SECTIONS, type ProfileSectionId } from './profileSections'
import { useFocusOnArrival } from './useFocusOnArrival'
import './ProfileHub.css'

type ProfileHubProps = {
  onOpen: (section: ProfileSectionId) => void
  /** The section that the player has just left. */
  cameFrom?: ProfileSectionId | null
}

/** The way into the sections of the profile. */
export function ProfileHub({ onOpen, cameFrom }: ProfileHubProps) {
  return (
    <>
      <div className="profile-hub-heading">
        <h2 data-testid="profile-overview-title">Your Profile</h2>
        <p>Tap a section to open it — identity, achievements, or match history.</p>
      </div>
      <section className="profile-hub" data-testid="profile-hub" aria-label="Profile section overview">
        <ul data-testid="profile-section-grid">
          {PROFILE_SECTIONS.map((section) => (
            <li key={section.id}>
              <SectionCard section={section} isFocused={section.id === cameFrom} onOpen={onOpen} />
            </li>
          ))}
        </ul>
      </section>
    </>
  )
}

type SectionCardProps = {
  section: (typeof PROFILE_SECTIONS)[number]
  isFocused: boolean
  onOpen: ProfileHubProps['onOpen']
}

function SectionCard({ section: { id, title, summary, icon }, isFocused, onOpen }: SectionCardProps) {
  return (
    <button
      ref={useFocusOnArrival<HTMLButtonElement>(isFocused)}
      type="button"
      className="profile-section-card"
      data-testid={`profile-section-card-${id}`}
      aria-label={`${title} — open section`}
      onClick={() => onOpen(id)}
    >
      <span className="profile-section-emblem" aria-hidden="true">
        {icon}
      </span>
      <span className="profile-section-title">{title}</span>
      <span className="profile-section-summary">{summary}</span>
      <span className="profile-section-call">View →</span>
    </button>
  )
}
