import { PROFILE_SECTIONS, type ProfileSectionId } from './profileSections'
import './ProfileHub.css'

/** The way into the sections of the profile. */
export function ProfileHub({ onOpen }: { onOpen: (section: ProfileSectionId) => void }) {
  return (
    <>
      <div className="profile-hub-heading">
        <h2 data-testid="profile-overview-title">Your Profile</h2>
        <p>Tap a section to open it — identity, achievements, or match history.</p>
      </div>
      <section className="profile-hub" data-testid="profile-hub" aria-label="Profile section overview">
        <ul data-testid="profile-section-grid">
          {PROFILE_SECTIONS.map(({ id, title, summary, icon }) => (
            <li key={id}>
              <button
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
            </li>
          ))}
        </ul>
      </section>
    </>
  )
}
