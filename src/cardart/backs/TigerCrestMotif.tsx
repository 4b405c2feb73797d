/*
 * Draws a shield-shaped medallion, a tiger's head and a plaque with lettering below it. The head
 * is built from fixed path strings and two computed ones, which are assembled once when the module
 * loads. Its parts are painted from back to front, so stripes lie on the head, eyelids on the
 * eyes, and mouth and nose on the muzzle. The record supplies the fills and the colour of the
 * eyes.
 */
import { Lettering } from '../Lettering'
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import type { MotifProps } from './motifProps'

/** Outline of the tiger's head, with a ruff on the cheeks and a heavy jaw. */
const HEAD =
  'M0-130C62-130 110-104 110-40C110-10 110 6 106 38L95 30L92 62L80 54L72 82L60 76C50 94 26 100 0 100C-26 100-50 94-60 76L-72 82L-80 54L-92 62L-95 30L-106 38C-110 6-110-10-110-40C-110-104-62-130 0-130Z'

/** Rounded ears, set wide apart. With pointed ears, the tiger would look like a cat. */
const EARS =
  'M-96-96C-104-134-88-158-64-154C-50-150-42-134-42-116C-60-114-80-106-96-96ZM96-96C104-134 88-158 64-154C50-150 42-134 42-116C60-114 80-106 96-96Z'
const INNER_EARS =
  'M-86-108C-88-130-78-143-66-141C-57-138-54-130-54-120C-66-118-76-114-86-108ZM86-108C88-130 78-143 66-141C57-138 54-130 54-120C66-118 76-114 86-108Z'
/**
 * One line in the middle and two mirrored pairs beside it. They are open curves and need a stroke
 * without a fill.
 */
const BROW = 'M0-122V-84M-13-118Q-13-100-6-92M13-118Q13-100 6-92M-30-112Q-30-92-16-78M30-112Q30-92 16-78'
/** Muzzle with two broad pads, and the chin between them. */
const MUZZLE =
  'M0-2C-14-10-34-8-44 6C-56 24-50 48-30 56C-26 74-12 82 0 82C12 82 26 74 30 56C50 48 56 24 44 6C34-8 14-10 0-2Z'
/**
 * Its lowest point, (0, 18), is where the line of the mouth begins.
 */
const NOSE = 'M-22-8Q0-18 22-8Q20 6 0 18Q-20 6-22-8Z'
/**
 * Open curves again: with SVG's default fill, the areas under the curves would be painted black.
 */
const MOUTH = 'M0 18V34M0 34C-8 48-26 50-38 40M0 34C8 48 26 50 38 40M-14 62Q0 68 14 62'
/** Heavy eyelids that slope towards the nose. */
const EYELIDS = 'M-58-54Q-42-64-20-38M58-54Q42-64 20-38'
const WHISKERS = [-1, 1].flatMap((side) => [16, 25, 34].map((y, row) => `M${side * (30 - 3 * row)} ${y}h.1`)).join('')

const STRIPES = [0, 1, 2, 3, 4]
  .map((k) => {
    // The stripes run from y = -70 to 18 in steps of 22, and each reaches 4 units further out than
    // the one above.
    const [y, reach] = [-70 + 22 * k, 38 + 4 * k]
    // Draws from the outer end to x = 50 on the given side. For k = 0 and side 1 this is "M88
    // -70Q58 -74 50 -68"; side -1 negates only the x values, which keeps the face symmetrical.
    const stripe = (side: number) =>
      `M${side * (reach + 50)} ${y}Q${side * (reach + 20)} ${y - 4} ${side * 50} ${y + 2}`
    return stripe(-1) + stripe(1)
  })
  .join('')

/**
 * The group around the head sets the dark outline colour, and its shapes inherit it. A shape that
 * should have no outline must therefore say stroke="none", as the inner ears, pupils and nose do.
 */
export function TigerCrestMotif({ visual, detail }: MotifProps) {
  const metal = cardBackFill(visual, 'metal')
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
        damask={cardBackFill(visual, 'damask')}
        damaskOpacity={0.5}
        metal={metal}
        edge={3.5}
        innerEdge={0.9}
        innerOpacity={0.5}
        detail={detail}
      />
      <g transform="translate(0 -20)" stroke="#1a0f02">
        <path d={HEAD} fill={metal} strokeWidth={2} opacity={0.95} />
        <path d={EARS} fill={metal} strokeWidth={1.6} />
        <path d={INNER_EARS} fill={dark} stroke="none" opacity={0.6} />
        <g fill="none" stroke={dark} strokeLinecap="round" opacity={0.85}>
          <path d={STRIPES} strokeWidth={5} />
          <path d={BROW} strokeWidth={6} />
        </g>
        {[-38, 38].map((x) => (
          <g key={x} transform={`translate(${x} -44)`}>
            <ellipse rx={14} ry={10} fill={visual.gem ?? '#ff8030'} strokeWidth={1.4} />
            <ellipse rx={4} ry={6} fill="#1a0f02" stroke="none" />
            <circle cx={4} cy={-4} r={2} fill="#fff" stroke="none" opacity={0.85} />
          </g>
        ))}
        <path d={EYELIDS} fill="none" strokeWidth={6} strokeLinecap="round" />
        <path d={MUZZLE} fill={visual.accent.lift} strokeWidth={1.6} />
        <path d={MOUTH} fill="none" strokeWidth={4} strokeLinecap="round" />
        <path d={WHISKERS} fill="none" strokeWidth={4} strokeLinecap="round" opacity={0.7} />
        <path d={NOSE} fill="#1a0f02" stroke="none" />
      </g>
      <g transform="translate(0 168)">
        <rect x={-72} y={-22} width={144} height={44} rx={6} fill={metal} stroke="#1a0f02" strokeWidth={1.5} />
        <Lettering text="V · 304" y={0} size={28} fill="#1a0f02" />
      </g>
    </>
  )
}
