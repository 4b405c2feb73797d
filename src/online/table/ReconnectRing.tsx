import { ProgressRing } from './ProgressRing'

/** A ring that shows how much of the time until the next attempt to reconnect has passed. */
export function ReconnectRing({ progress, active }: { progress: number; active: boolean }) {
  return (
    <ProgressRing progress={active ? progress : null}>
      <circle className="reconnect-ring-core" cx="36" cy="36" r="14" />
      <text x="36" y="37" dominantBaseline="middle">
        304
      </text>
    </ProgressRing>
  )
}
