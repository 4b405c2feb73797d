import type { CSSProperties } from 'react'

/** Eight sparkles in a circle around the medal. */
export function TierPromotionSparkles() {
  return (
    <span className="tier-sparkles" aria-hidden="true">
      {Array.from({ length: 8 }, (_, k) => {
        const place: CSSProperties = {
          transform: `rotate(${k * 45}deg) translateX(50px)`,
          animationDelay: `${(k * 120) % 960}ms`,
        }
        return <i key={k} style={place} />
      })}
    </span>
  )
}
