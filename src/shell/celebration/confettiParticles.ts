import {
  CONFETTI_COLORS,
  CONFETTI_DRAG,
  CONFETTI_GRAVITY,
  CONFETTI_SHAPE_MIX,
  type ConfettiPreset,
  type ConfettiShape,
  type ShapeMix,
} from './confettiPresets'

export type Point = { x: number; y: number }

export type ConfettiParticle = {
  x: number
  y: number
  /** Speed in pixels per second. */
  vx: number
  vy: number
  rotation: number
  rotationSpeed: number
  /** Rotation around the particle's own long axis, which makes it flutter. */
  tumble: number
  tumbleSpeed: number
  size: number
  color: string
  bornMs: number
  shape: ConfettiShape
  layer: 'fg' | 'mg' | 'bg'
  opacity: number
  twinkle: number
}

const LAYERS = [
  { layer: 'fg', chance: 0.4, speed: 1, size: 1, opacity: 1 },
  { layer: 'mg', chance: 0.35, speed: 0.78, size: 0.78, opacity: 0.85 },
  { layer: 'bg', chance: 0.25, speed: 0.58, size: 0.6, opacity: 0.62 },
] as const

const FULL_CIRCLE = 2 * Math.PI

/** Returns the number of particles, which is lower on small screens. */
export function particleCount(preset: ConfettiPreset, intensity: number, screen: { width: number; height: number }) {
  const side = Math.min(screen.width, screen.height)
  const density = side <= 480 ? 0.6 : side <= 768 ? 0.8 : 1
  return Math.round(preset.minParticles + (preset.maxParticles - preset.minParticles) * intensity * density)
}

export function createParticles(
  preset: ConfettiPreset,
  count: number,
  origin: Point,
  spread: number,
  nowMs: number,
): ConfettiParticle[] {
  const random = Math.random
  const colors = preset.colors ?? CONFETTI_COLORS
  const isFullCircle = (preset.spreadDegOverride ?? 0) >= 359

  return Array.from({ length: count }, (_, i) => {
    const angle = isFullCircle
      ? (i / count) * FULL_CIRCLE + (random() - 0.5) * (Math.PI / count) * 1.6
      : -Math.PI / 2 + (random() - 0.5) * spread
    const layer = pickLayer(random())
    const speed = (480 + random() * 360) * layer.speed * (preset.speedScale ?? 1)
    return {
      x: origin.x,
      y: origin.y,
      vx: Math.cos(angle) * speed,
      vy: Math.sin(angle) * speed,
      rotation: random() * FULL_CIRCLE,
      rotationSpeed: (random() - 0.5) * 12,
      tumble: random() * FULL_CIRCLE,
      tumbleSpeed: 4 + random() * 6,
      size: (6 + random() * 6) * layer.size,
      color: colors[Math.floor(random() * colors.length)],
      bornMs: nowMs,
      shape: pickShape(preset.shapeMix ?? CONFETTI_SHAPE_MIX, random()),
      layer: layer.layer,
      opacity: layer.opacity,
      twinkle: random() * FULL_CIRCLE,
    }
  })
}

function pickLayer(randomValue: number) {
  if (randomValue < LAYERS[0].chance) return LAYERS[0]
  return randomValue < LAYERS[0].chance + LAYERS[1].chance ? LAYERS[1] : LAYERS[2]
}

function pickShape(mix: ShapeMix, randomValue: number): ConfettiShape {
  let sum = 0
  for (const [shape, weight] of mix) {
    sum += weight
    if (randomValue < sum) return shape
  }
  return 'rect'
}

/** Advances a particle by `seconds`. */
export function moveParticle(particle: ConfettiParticle, seconds: number, zeroGravity = false) {
  const drag = CONFETTI_DRAG ** (seconds * 60)
  if (zeroGravity) particle.vy *= drag
  else particle.vy += CONFETTI_GRAVITY * seconds
  particle.vx *= drag
  particle.x += particle.vx * seconds
  particle.y += particle.vy * seconds
  particle.rotation += particle.rotationSpeed * seconds
  particle.tumble += particle.tumbleSpeed * seconds
  particle.twinkle += 8 * seconds
}
