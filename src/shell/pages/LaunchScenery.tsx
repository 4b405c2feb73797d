/**
 * Draws a purely decorative backdrop that screen readers skip. The dust values are computed once,
 * when the module loads, so each speck keeps its place and timing across renders.
 */
const DUST = Array.from({ length: 22 }, (_, n) => {
  // Spreads the values without random numbers. For n = 1 it is 31, which gives a duration of 15s
  // and a dust value of 0.52. The negative delays start the specks in the middle of their
  // animation.
  const scatter = (n * 131) % 100
  return {
    left: `${(n * 6.7) % 100}%`,
    animationDelay: `${-((n * 0.74) % 13)}s`,
    animationDuration: `${12 + (scatter % 7)}s`,
    '--dust': 0.28 + (scatter % 4) * 0.08,
  }
})

const CORNERS = ['top-left', 'top-right', 'bottom-right', 'bottom-left'] as const

/** Background of the launch screen: a fan of cards, rising dust and corner ornaments. */
export function LaunchScenery() {
  return (
    <div className="v304-launch-scenery" aria-hidden="true">
      {[-26, -13, 0, 13, 26].map((angle) => (
        <i key={angle} className="v304-launch-card" style={{ rotate: `${angle}deg` }} />
      ))}
      {DUST.map((style, n) => (
        <i key={n} className="v304-launch-dust" style={style} />
      ))}
      {CORNERS.map((corner) => (
        <svg key={corner} className={`v304-launch-corner ${corner}`} viewBox="0 0 72 72" fill="none">
          <path d="M4 70V18A14 14 0 0 1 18 4h52" stroke="currentColor" strokeWidth="1.2" />
          <path d="M11 50V24a13 13 0 0 1 13-13h26" stroke="currentColor" strokeWidth="0.8" opacity="0.6" />
          <path d="M11 50c0-9 5-13 12-13 5 0 7 5 3 7M50 11c-9 0-13 5-13 12 0 5 5 7 7 3" stroke="currentColor" />
          <path d="m24 18 3.5 6 6 3.5-6 3.5-3.5 6-3.5-6-6-3.5 6-3.5Z" fill="currentColor" />
        </svg>
      ))}
    </div>
  )
}
