import type { CSSProperties } from 'react'

/** Eight sparkles in a circle around the medal. */
export function TierPromotionSparkles() {
  return (
    <span className="tier-sparkles" aria-hidden="true">
      {Array.from({ length: 8 }, (_, index) => {
        const style: CSSProperties = {
          transform: `rotate(${index * 45}deg) translateX(50px)`,
          animationDelay: `${(index * 120) % 960}ms`,
        }
        return <i key={index} style={style} />
      })}
    </span>
  )
}
