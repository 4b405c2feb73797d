import type { AvatarFrameTier } from './avatarFrameTiers'

/**
 * Returns the dimensions of an avatar frame in pixels. `haloMargin` is the additional space for the halo around the
 * frame.
 */
export function avatarFrameGeometry(size: number, tier: AvatarFrameTier, showFrame: boolean) {
  const ringWidth = showFrame ? size * tier.borderThickness : 0
  const photoRadius = showFrame ? (size - 2 * (ringWidth + Math.max(1, 0.012 * size))) / 2 : size / 2
  const checkRadius = Math.max(7, 0.13 * size)
  const levelRadius = Math.max(9, 0.16 * size)
  return {
    centre: size / 2,
    haloMargin: tier.outerHalo ? Math.max(4, 0.1 * size) : 0,
    ringWidth,
    ringRadius: (size - ringWidth) / 2,
    photoRadius,
    arcRadius: photoRadius + Math.max(2, 0.022 * size),
    arcWidth: Math.max(2, 0.03 * size),
    check: { radius: checkRadius, x: size - 0.55 * checkRadius, y: 0.55 * checkRadius },
    level: { radius: levelRadius, x: size - 0.55 * levelRadius, y: size - 0.55 * levelRadius },
  }
}

/** Returns a point on a circle. 0 degrees is at the top, and angles increase clockwise. */
export function pointAt(centre: number, radius: number, degrees: number) {
  const angle = ((degrees - 90) * Math.PI) / 180
  return { x: centre + radius * Math.cos(angle), y: centre + radius * Math.sin(angle) }
}

/**
 * Returns an SVG path for the progress. A full arc covers only 358 degrees, because SVG draws nothing for an arc whose
 * start and end are the same point.
 */
export function progressArcPath(centre: number, radius: number, progress: number): string {
  const sweep = progress * 358
  const point = (degrees: number) => {
    const { x, y } = pointAt(centre, radius, degrees)
    return `${x.toFixed(3)} ${y.toFixed(3)}`
  }
  const r = radius.toFixed(3)
  return `M ${point(sweep)} A ${r} ${r} 0 ${sweep > 180 ? 1 : 0} 0 ${point(0)}`
}
