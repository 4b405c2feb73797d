import { prefersReducedMotion } from '../hooks/useMediaQuery'
import type { Point } from './confettiParticles'
import { CONFETTI_PRESETS, type ConfettiVariant } from './confettiPresets'
import { launchConfettiBurst } from './launchConfettiBurst'

export type ConfettiOptions = {
  variant?: ConfettiVariant
  /** From 0.4 to 1.5; other values are clamped. */
  intensity?: number
  /** Width of the cone in degrees. */
  spreadDeg?: number
  /** Start point in viewport pixels. By default paper starts near the side edges, and sparkles at the bottom centre. */
  origin?: Point
}

/** Shows confetti, with follow-up bursts for the larger variants. Returns a function that stops the confetti. */
export function fireConfetti({ variant = 'trick', intensity = 1, spreadDeg, origin }: ConfettiOptions = {}) {
  if (typeof window === 'undefined' || typeof document === 'undefined' || prefersReducedMotion()) return () => {}

  const preset = CONFETTI_PRESETS[variant]
  const strength = Math.min(1.5, Math.max(0.4, intensity))
  const spread = ((spreadDeg ?? preset.spreadDegOverride ?? 55) * Math.PI) / 180
  const bursts = [launchConfettiBurst(origin, strength, spread, preset)]

  const followUps = Array.from({ length: preset.followUpBursts }, (_, k) =>
    setTimeout(() => {
      if (typeof document === 'undefined' || prefersReducedMotion()) return
      bursts.push(launchConfettiBurst(origin, strength * (preset.followUpScale[k] ?? 0.55), spread, preset))
    }, preset.followUpDelays[k] ?? 300),
  )

  return () => {
    for (const timer of followUps) clearTimeout(timer)
    for (const cleanUp of bursts) cleanUp()
  }
}
