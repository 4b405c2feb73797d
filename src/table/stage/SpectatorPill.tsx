/*
 * Shows a status pill to a person who watches the table without playing. The number of other
 * spectators plus the viewer gives the total, which appears both in the visible text and in the
 * label for screen readers. If nobody else is watching, both leave the number out.
 */
import './SpectatorPill.css'

/**
 * The outline and the pupil refer to the gradient by its id, so a new id has to be changed in all
 * three places.
 */
function SpectatorEyeIcon() {
  return (
    <svg className="spectator-pill__eye" viewBox="0 0 20 14" aria-hidden="true" focusable="false">
      <defs>
        <linearGradient id="spectator-eye-grad" x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#fff0c4" />
          <stop offset="1" stopColor="#c9962f" />
        </linearGradient>
      </defs>
      <path
        d="M1 7C3.4 3.2 6.5 1.3 10 1.3S16.6 3.2 19 7c-2.4 3.8-5.5 5.7-9 5.7S3.4 10.8 1 7z"
        fill="none"
        stroke="url(#spectator-eye-grad)"
        strokeWidth={1.6}
      />
      <circle cx={10} cy={7} r={2.9} fill="url(#spectator-eye-grad)" />
    </svg>
  )
}

interface SpectatorPillProps {
  otherSpectatorCount?: number
}

/** Tells spectators that they are watching, and how many others are. */
export function SpectatorPill({ otherSpectatorCount = 0 }: SpectatorPillProps) {
  // With 2 others the pill says 3; with 0 others no count is shown.
  const watching = otherSpectatorCount + 1
  const isAlone = otherSpectatorCount < 1
  return (
    <div
      className="spectator-pill pt-plate"
      data-testid="spectator-pill"
      role="status"
      aria-label={isAlone ? 'Spectator mode' : `Spectator mode · ${watching} watching`}
    >
      <SpectatorEyeIcon />
      <span>SPECTATOR</span>
      {!isAlone && (
        <span className="spectator-pill__count" data-testid="spectator-pill-count">
          {watching} watching
        </span>
      )}
    </div>
  )
}
