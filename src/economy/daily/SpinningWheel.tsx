/*
 * Draws the prize wheel as stacked layers and animates it from one angle to another. The caller
 * passes a position with a start and an end; the end goes straight into the inline style, and a
 * layout effect plays the movement on top of it. The pointer gets its own keyframes, computed from
 * the same two angles, so that it flicks as each peg goes by. Only the wheel face turns: the rim,
 * light, pointer and hub are separate elements around it.
 */
import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react'
import { DailyWheelFace } from './DailyWheelFace'
import { CROWN } from './dailyIcons'
import { SLOT_DEGREES } from './wheelSlots'
import './SpinningWheel.css'

/**
 * Shared by the wheel and the pointer. Different durations would let the pointer flick when no peg
 * is there.
 */
const SPIN_DURATION_MS = 3400
/** Easing of the spin, which starts fast and slows down gently. */
const SPIN_EASING = 'cubic-bezier(0.21, 0.62, 0.22, 1)'

export type WheelPosition = { readonly angle: number /** Angle at which the rotation began. */; readonly from: number }

type SpinningWheelProps = {
  rest?: WheelPosition
  /** `ready`: can be spun. `waiting`: waits for the backend's result. `landed`: stopped at the winning slot. */
  phase?: 'ready' | 'waiting' | 'landed'
  reducedMotion?: boolean
  /** The rotating part, which fills the rim, with the first slot at the top. */
  face?: ReactNode
  /** The fixed part in the centre, in coordinates from -30 to 30. */
  hub?: ReactNode
}

/**
 * Both angles are equal, so a wheel without a given position, such as a still preview, never
 * starts the animation.
 */
const INITIAL_POSITION: WheelPosition = { angle: 0, from: 0 }
const VELMORA_HUB = (
  <>
    <path d={CROWN} transform="translate(0 -5.5)" fill="#f1d27a" stroke="#8a6418" strokeLinejoin="round" />
    <text y="15" textAnchor="middle">
      VELMORA
    </text>
  </>
)

/** The wheel with its gold rim, and a pointer that moves when a peg passes. */
export function SpinningWheel({
  rest: wheelPosition = INITIAL_POSITION,
  phase = 'ready',
  reducedMotion,
  face = <DailyWheelFace />,
  hub = VELMORA_HUB,
}: SpinningWheelProps) {
  const wheel = useRef<HTMLDivElement>(null)
  const pointer = useRef<SVGSVGElement>(null)

  // Uses a browser animation, which stays smooth on slow phones while the page is busy.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a changed motion preference must not restart the animation
  useLayoutEffect(() => {
    // A layout effect runs before the browser paints, so the wheel is not seen at its final angle
    // before the spin begins. The effect depends on the identity of the position object: a new
    // object with different angles plays the spin again.
    const { from, angle } = wheelPosition
    if (from === angle || reducedMotion) return
    const animationOptions = { duration: SPIN_DURATION_MS, easing: SPIN_EASING }
    // The animation has no fill mode, so when it ends the inline transform applies again. The last
    // keyframe equals that transform, which avoids a jump. Angles beyond 360° are kept as they
    // are, because 0 to 2565 means seven full turns and 45° more.
    wheel.current?.animate([{ transform: rotation(from) }, { transform: rotation(angle) }], animationOptions)
    // The easing covers the whole timeline, not the single keyframes, so equal options keep both
    // movements at the same progress and the peg offsets stay correct.
    pointer.current?.animate(pointerKeyframes(from, angle), animationOptions)
  }, [wheelPosition])

  return (
    <div className="dw-chamber" data-phase={phase} aria-hidden="true">
      <span className="dw-halo" />
      {SPARK_INDEXES.map((index) => (
        <i key={index} className="dw-spark" style={sparkStyle(index)} />
      ))}
      <WheelRim />
      <div ref={wheel} className="dw-wheel" style={{ transform: rotation(wheelPosition.angle) }}>
        {face}
      </div>
      <svg className="dw-light" viewBox="0 0 200 200">
        <path d="M100 100 63.6 12.2A95 95 0 0 1 136.4 12.2Z" />
      </svg>
      <svg ref={pointer} className="dw-pointer" viewBox="0 0 40 52">
        <path d="M20 51 6.5 21A15 15 0 1 1 33.5 21Z" fill="#8a6418" />
        <path d="M20 46.5 8.6 20.4A12.8 12.8 0 1 1 31.4 20.4Z" fill="#f6dc8f" />
        <path d="M20 46.5V2.6A12.8 12.8 0 0 1 31.4 20.4Z" fill="#c9962f" />
        <circle cx="20" cy="15.4" r="6" fill="#8a1f4a" stroke="#fff3cd" strokeWidth="1.4" />
        <circle cx="18" cy="13.4" r="1.8" fill="#ffc4da" />
      </svg>
      <svg className="dw-hub" viewBox="-30 -30 60 60">
        <circle r="29" fill="#8a6418" />
        <circle r="27" fill="#ffe9ac" />
        <circle r="25.6" fill="#0d2e22" />
        <circle r="23" fill="none" stroke="#c9962f" strokeWidth="0.6" />
        {hub}
      </svg>
    </div>
  )
}

const rotation = (angle: number) => `rotate(${angle}deg)`

const SPARK_INDEXES = [0, 1, 2, 3, 4, 5, 6, 7]
const sparkStyle = (index: number): CSSProperties => {
  // Angles run clockwise from the top, hence sine for `left` and minus cosine for `top`. Index 1
  // is at 67.5° with distance 57, which gives about 102.7% and 28.2%, just outside the box.
  const angle = ((index * 45 + 22.5) * Math.PI) / 180
  const distance = index % 2 ? 57 : 53
  return {
    left: `${50 + distance * Math.sin(angle)}%`,
    top: `${50 - distance * Math.cos(angle)}%`,
    animationDelay: `${-index * 0.7}s`,
  }
}

/** Returns the keyframes of the pointer, which each peg between two slots lifts briefly. */
function pointerKeyframes(from: number, angle: number): Keyframe[] {
  // Offsets are shares of the whole turn and must not decrease, or the browser rejects the
  // keyframes. From 0 to 2565, the peg at 22.5° gets the offset 22.5 / 2565, about 0.009.
  const keyframes: Keyframe[] = [{ offset: 0, transform: rotation(0) }]
  const offsetOf = (pegAngle: number) => (pegAngle - from) / (angle - from)
  const pegOffset = SLOT_DEGREES / 2
  // Pegs sit halfway between slots, at 22.5° plus multiples of 45°. This finds the first one at or
  // after the start: 22.5 for a start at 0, and 2587.5 for a start at 2565.
  const firstPeg = Math.ceil((from - pegOffset) / SLOT_DEGREES) * SLOT_DEGREES + pegOffset
  // Stopping 12° before the end keeps the last frame of a peg, 9° after it, below offset 1.
  for (let peg = firstPeg; peg < angle - 12; peg += SLOT_DEGREES) {
    // A peg close to the start gets no rest frame, since its offset would be zero or negative.
    if (peg - 14 > from) keyframes.push({ offset: offsetOf(peg - 14), transform: rotation(0) })
    keyframes.push({ offset: offsetOf(peg), transform: rotation(-16) })
    keyframes.push({ offset: offsetOf(peg + 9), transform: rotation(3) })
  }
  return [...keyframes, { offset: 1, transform: rotation(0) }]
}

const STUD_ANGLES = Array.from({ length: 24 }, (_, index) => index * 15)
/**
 * These angles are also stud angles, all with odd indexes (3, 9, 15 and 21). The lamps leave them
 * out, so the even group has 12 lamps and the odd group has 8.
 */
const JEWEL_ANGLES = [45, 135, 225, 315]

function WheelRim() {
  return (
    <>
      <svg className="dw-rim" viewBox="-120 -120 240 240">
        <defs>
          <linearGradient id="dw-rim-gold" x1="0" y1="0" x2="0.4" y2="1">
            <stop offset="0" stopColor="#fff3c8" />
            <stop offset="24%" stopColor="#e0b24c" />
            <stop offset="50%" stopColor="#8a6418" />
            <stop offset="74%" stopColor="#e9c267" />
            <stop offset="1" stopColor="#7a5512" />
          </linearGradient>
        </defs>
        <circle r="110" fill="none" stroke="url(#dw-rim-gold)" strokeWidth="18" />
        <circle r="110" fill="none" stroke="#3d2606" strokeWidth="9.5" />
        <circle r="100.6" fill="none" stroke="#2b1a04" strokeWidth="1.4" />
        {STUD_ANGLES.map((angle) => (
          <circle key={angle} cy="-110" r="2.6" fill="#b98733" transform={`rotate(${angle})`} />
        ))}
        {JEWEL_ANGLES.map((angle, index) => (
          <g key={angle} transform={`rotate(${angle}) translate(0 -110)`}>
            <path d="M0-8 7 0 0 8-7 0Z" fill="#fff0bd" />
            <path d="M0-6 5.2 0 0 6-5.2 0Z" fill={index % 2 ? '#2f8a55' : '#b32a5c'} />
            <path d="M0-6 5.2 0H-5.2Z" fill="#fff" opacity="0.28" />
          </g>
        ))}
      </svg>
      {['even', 'odd'].map((group, groupIndex) => (
        <svg key={group} className={`dw-lamps ${group}`} viewBox="-120 -120 240 240">
          {STUD_ANGLES.filter((angle, index) => index % 2 === groupIndex && !JEWEL_ANGLES.includes(angle)).map(
            (angle) => (
              <g key={angle} transform={`rotate(${angle})`}>
                <circle cy="-110" r="5.4" fill="#ffdf8a" opacity="0.32" />
                <circle cy="-110" r="2.7" fill="#fff6d8" />
              </g>
            ),
          )}
        </svg>
      ))}
    </>
  )
}
