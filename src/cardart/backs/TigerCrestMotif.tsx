import { Lettering } from '../Lettering'
import { backPaint } from './backPaints'
import { Medallion } from './Medallion'
import type { MotifProps } from './motifProps'

/** With a ruff on the cheeks. */
const HEAD =
  'M0-130C60 -130 110 -104 110 -40C110 -14 108 6 104 34L90 22L90 58L74 44L70 78L54 64C44 88 24 100 0 100C-24 100 -44 88 -54 64L-70 78L-74 44L-90 58L-90 22L-104 34C-108 6 -110 -14 -110 -40C-110 -104 -60 -130 0 -130Z'

const STRIPES = [0, 1, 2, 3, 4]
  .map((k) => {
    const [y, reach] = [-70 + 22 * k, 38 + 4 * k]
    const stripe = (side: number) =>
      `M${side * (reach + 50)} ${y}Q${side * (reach + 20)} ${y - 4} ${side * 50} ${y + 2}`
    return stripe(-1) + stripe(1)
  })
  .join('')

export function TigerCrestMotif({ visual, detail }: MotifProps) {
  const metal = backPaint(visual, 'metal')
  const { dark } = visual.palette
  return (
    <>
      <Medallion
        shape={{
          kind: 'outline',
          outer: 'M-170-220H170V80C170 180 90 240 0 244C-90 240-170 180-170 80Z',
          inner: 'M-160-210H160V78C160 172 85 230 0 234C-85 230-160 172-160 78Z',
        }}
        ground={dark}
        groundOpacity={0.78}
        damask={backPaint(visual, 'damask')}
        damaskOpacity={0.5}
        metal={metal}
        edge={3.5}
        innerEdge={0.9}
        innerOpacity={0.5}
        detail={detail}
      />
      <g transform="translate(0 -20)" stroke="#1a0f02">
        <path d={HEAD} fill={metal} strokeWidth={2} opacity={0.95} />
        <path d="M-90-110L-64-156L-50-116ZM90-110L64-156L50-116Z" fill={metal} strokeWidth={1.6} />
        <path d="M-78-118L-64-140L-58-118ZM78-118L64-140L58-118Z" fill={dark} stroke="none" opacity={0.6} />
        <path d={STRIPES} fill="none" stroke={dark} strokeWidth={3.2} strokeLinecap="round" opacity={0.85} />
        {[-38, 38].map((x) => (
          <g key={x} transform={`translate(${x} -44)`}>
            <ellipse rx={14} ry={10} fill={visual.gem ?? '#ff8030'} strokeWidth={1.4} />
            <ellipse rx={4} ry={6} fill="#1a0f02" stroke="none" />
            <circle cx={4} cy={-4} r={2} fill="#fff" stroke="none" opacity={0.85} />
          </g>
        ))}
        <path d="M-20 0Q0 12 20 0L12 22Q0 30-12 22Z" fill={dark} strokeWidth={1.4} opacity={0.85} />
        <path d="M-10-6L0 6L10-6Z" fill="#1a0f02" stroke="none" />
      </g>
      <g transform="translate(0 168)">
        <rect x={-72} y={-22} width={144} height={44} rx={6} fill={metal} stroke="#1a0f02" strokeWidth={1.5} />
        <Lettering text="V · 304" y={0} size={28} fill="#1a0f02" />
      </g>
    </>
  )
}
