/*
 * Draws one confetti particle as a filled shape, scaled by its size. Plain strips are filled
 * directly, while the other shapes go through two helpers that build a path around the origin and
 * fill it in the current colour.
 */
import type { ConfettiParticle } from './confettiParticles'

/** Draws a particle at the origin. The caller has set the context's transform and colour. */
export function drawConfettiShape(context: CanvasRenderingContext2D, particle: ConfettiParticle) {
  const s = particle.size
  switch (particle.shape) {
    case 'rect':
      return context.fillRect(-s / 2, -s / 2, s, s)
    case 'ribbon':
      return context.fillRect(-s, -0.18 * s, 2 * s, 0.36 * s)
    case 'streamer':
      return context.fillRect(-1.8 * s, -0.1 * s, 3.6 * s, 0.2 * s)
    case 'diamond':
      return fillCorners(context, [
        [0, -0.7 * s],
        [0.55 * s, 0],
        [0, 0.7 * s],
        [-0.55 * s, 0],
      ])
    case 'star':
      return fillCorners(
        context,
        Array.from({ length: 8 }, (_, i) => {
          // Long and short corners alternate, which makes a star with four points: at size 10 they
          // reach 8.5 and 2.8.
          const reach = (i % 2 ? 0.28 : 0.85) * s
          return [Math.cos((i * Math.PI) / 4) * reach, Math.sin((i * Math.PI) / 4) * reach]
        }),
      )
    case 'sparkle': {
      // The factor in brackets swings between 0.6 and 1.4, so the radius pulses between 0.192 and
      // 0.448 of the size.
      const radius = 0.32 * s * (0.6 + 0.4 * (Math.sin(particle.twinkle) + 1))
      const opacity = context.globalAlpha
      fillDisc(context, radius)
      context.fillStyle = '#fff5d8'
      context.globalAlpha = 0.7 * opacity
      fillDisc(context, 0.45 * radius)
      context.globalAlpha = opacity
    }
  }
}

function fillCorners(context: CanvasRenderingContext2D, corners: number[][]) {
  context.beginPath()
  for (const [x, y] of corners) context.lineTo(x, y)
  context.closePath()
  context.fill()
}

function fillDisc(context: CanvasRenderingContext2D, radius: number) {
  context.beginPath()
  context.arc(0, 0, radius, 0, 2 * Math.PI)
  context.fill()
}
