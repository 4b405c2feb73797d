/*
 * Animates a confetti burst on a canvas that covers the viewport. A launch creates the canvas,
 * raises it to the top layer, creates the particles and starts a frame loop that moves and draws
 * those still within the lifetime. When a frame finds none left, the loop calls the same clean-up
 * function that the caller has received. A module-wide set also holds that function, so that
 * cancelAllConfetti can end the running bursts.
 */
import { enterTopLayer } from '../controls/topLayer'
import { type ConfettiParticle, createParticles, moveParticle, type Point, particleCount } from './confettiParticles'
import type { ConfettiPreset } from './confettiPresets'
import { drawConfettiShape } from './drawConfettiShape'

/** Clean-up functions of the bursts on screen. */
const activeBursts = new Set<() => void>()

export function cancelAllConfetti() {
  for (const cleanUp of [...activeBursts]) cleanUp()
}

/** Draws one burst on its own canvas, which is removed after the last particle. Returns the clean-up function. */
export function launchConfettiBurst(
  origin: Point | undefined,
  intensity: number,
  spread: number,
  preset: ConfettiPreset,
): () => void {
  const width = window.innerWidth
  const height = window.innerHeight
  const pixelRatio = Math.max(1, window.devicePixelRatio || 1)
  const canvas = createOverlay(width, height, pixelRatio)
  const context = canvas.getContext('2d')
  if (!context) {
    canvas.remove()
    return () => {}
  }
  const leaveTopLayer = enterTopLayer(canvas)

  const startMs = performance.now()
  const from = origin ?? { x: width / 2, y: height * 0.75 }
  const particles = createParticles(preset, particleCount(preset, intensity, { width, height }), from, spread, startMs)
  // Each paper particle gets its own start point instead of the shared `from`. Object.assign
  // overwrites just `x` and `y`.
  if (!origin && !preset.zeroGravity) {
    for (const particle of particles) Object.assign(particle, pointNearSideEdge(width, height))
  }

  let lastMs = startMs
  // Each step stores its new request in `frame`, so that cleanUp cancels the pending one.
  let frame = requestAnimationFrame(function step(nowMs) {
    // The time step is limited. After a pause in a background tab, the animation therefore continues where it stopped.
    const seconds = Math.min(50, Math.max(0, nowMs - lastMs)) / 1000
    lastMs = nowMs
    // Lets the drawing code use CSS pixels: at a pixel ratio of 2, x = 100 lands on canvas pixel
    // 200.
    context.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0)
    context.clearRect(0, 0, width, height)
    let alive = 0
    for (const particle of particles) {
      const age = (nowMs - particle.bornMs) / preset.lifetimeMs
      if (age > 1) continue
      alive++
      moveParticle(particle, seconds, preset.zeroGravity)
      drawParticle(context, particle, age)
    }
    if (alive > 0) frame = requestAnimationFrame(step)
    else cleanUp()
  })

  function cleanUp() {
    // A second call finds nothing to delete and stops here. This matters because callers may still
    // hold the function after the burst has ended by itself.
    if (!activeBursts.delete(cleanUp)) return
    cancelAnimationFrame(frame)
    leaveTopLayer()
    canvas.remove()
  }
  activeBursts.add(cleanUp)
  return cleanUp
}

/** Returns a random point near the left or right edge, so that confetti does not cover the text in the centre. */
function pointNearSideEdge(width: number, height: number): Point {
  // Squaring the random number crowds the points towards the edge: 0.5 gives 6.25% of the width
  // instead of 12.5%.
  const fromEdge = width * 0.25 * Math.random() ** 2
  return { x: Math.random() < 0.5 ? fromEdge : width - fromEdge, y: height * (0.62 + 0.34 * Math.random()) }
}

function createOverlay(width: number, height: number, pixelRatio: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * pixelRatio)
  canvas.height = Math.round(height * pixelRatio)
  canvas.dataset.testid = 'confetti-overlay'
  canvas.setAttribute('aria-hidden', 'true')
  canvas.style.cssText =
    'position:fixed;inset:0;width:100%;height:100%;margin:0;padding:0;border:0;background:none;pointer-events:none;z-index:var(--layer-celebration,9999)'
  document.body.append(canvas)
  canvas.setAttribute('popover', 'manual')
  return canvas
}

function drawParticle(context: CanvasRenderingContext2D, particle: ConfettiParticle, age: number) {
  context.save()
  context.translate(particle.x, particle.y)
  context.rotate(particle.rotation)
  // The height factor swings between -0.8 and 1. Negative values mirror the piece, so it seems to
  // turn over as it falls.
  context.scale(1, 0.9 * Math.sin(particle.tumble) + 0.1)
  // Full opacity until 82% of the lifetime, then a linear fade to 0: at age 0.91, half is left.
  context.globalAlpha = particle.opacity * (age < 0.82 ? 1 : 1 - (age - 0.82) / 0.18)
  context.fillStyle = particle.color
  drawConfettiShape(context, particle)
  context.restore()
}
