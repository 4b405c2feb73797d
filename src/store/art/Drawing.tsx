import type { ReactNode } from 'react'
import type { BundleKind } from '../catalogue/storeCatalogue'

type DrawingProps = {
  kind: BundleKind
  /** Prefix of the gradients' ids. */
  id: string
  defs: ReactNode
  /** Shape that a shine moves across. Without it, there is no shine. */
  outline?: ReactNode
  children: ReactNode
}

/** The SVG element that all drawings of the store share. */
export const Drawing = ({ kind, id, defs, outline, children }: DrawingProps) => (
  <svg className="bsg-svg" data-bsg-svg={kind} viewBox="0 0 80 72" aria-hidden="true" focusable="false">
    <defs>
      {defs}
      {outline && (
        <>
          <clipPath id={`${id}-outline`}>{outline}</clipPath>
          <linearGradient id={`${id}-shine`}>
            <stop offset="0.36" stopColor="#fff6d4" stopOpacity="0" />
            <stop offset="0.5" stopColor="#fff6d4" />
            <stop offset="0.64" stopColor="#fff6d4" stopOpacity="0" />
          </linearGradient>
        </>
      )}
    </defs>
    {children}
    {outline && (
      <g clipPath={`url(#${id}-outline)`}>
        <rect className="bsg-glint" width="80" height="72" fill={`url(#${id}-shine)`} />
      </g>
    )}
  </svg>
)

type GradientStops = readonly (readonly [offset: number, colour: string, opacity?: number])[]

const renderStops = (stops: GradientStops) =>
  stops.map(([offset, colour, opacity]) => (
    <stop key={offset} offset={offset} stopColor={colour} stopOpacity={opacity} />
  ))

/** A radial gradient. */
export const RadialGradient = ({
  id,
  stops,
  ...rest
}: {
  id: string
  stops: GradientStops
  cx?: number
  cy?: number
  r?: number
}) => (
  <radialGradient id={id} {...rest}>
    {renderStops(stops)}
  </radialGradient>
)

/** A linear gradient, vertical by default. */
export const LinearGradient = ({
  id,
  stops,
  isHorizontal,
}: {
  id: string
  stops: GradientStops
  isHorizontal?: boolean
}) => (
  <linearGradient id={id} x1="0" y1="0" x2={isHorizontal ? 1 : 0} y2={isHorizontal ? 0 : 1}>
    {renderStops(stops)}
  </linearGradient>
)

/** Shadow on the ground below an object. */
export const GroundShadow = ({ id, y, rx }: { id: string; y: number; rx: number }) => (
  <ellipse cx="40" cy={y} rx={rx} ry={rx * 0.13} fill={`url(#${id}-ground)`} />
)
