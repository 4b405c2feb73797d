const RADIUS = 32
const LENGTH = 2 * Math.PI * RADIUS

/** How much of the wait has passed; without an arc once nothing is awaited. */
export function ReconnectRing({ progress, active }: { progress: number; active: boolean }) {
  return (
    <svg className="reconnect-ring" viewBox="0 0 72 72" width="72" height="72" aria-hidden="true">
      <circle className="reconnect-ring-disc" cx="36" cy="36" r="35" />
      <circle className="reconnect-ring-track" cx="36" cy="36" r={RADIUS} />
      {active && (
        <circle
          className="reconnect-ring-arc"
          cx="36"
          cy="36"
          r={RADIUS}
          transform="rotate(-90 36 36)"
          strokeDasharray={LENGTH}
          strokeDashoffset={LENGTH * (1 - Math.min(1, Math.max(0, progress)))}
        />
      )}
      <circle className="reconnect-ring-core" cx="36" cy="36" r="14" />
      <text x="36" y="37" textAnchor="middle" dominantBaseline="middle">
        304
      </text>
    </svg>
  )
}
