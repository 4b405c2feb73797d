/*
 * Turns a bot's name and team into a round SVG portrait. The name selects the archetype and the
 * style, the team selects the palette and the eye colour, and the archetype and team together give
 * the ids of the gradients and the clip path. The inner component then paints from back to front:
 * ring, background, clipped figure, rim and rivets.
 */
import { type ComponentType, memo } from 'react'
import { OVERLAY_STYLE } from '../overlayStyle'
import { KnightFigure } from './KnightFigure'
import { NobleFigure } from './NobleFigure'
import { PageFigure } from './PageFigure'
import { PortraitDefs } from './PortraitDefs'
import { PortraitRivets } from './PortraitRivets'
import { type PortraitArchetype, portraitArchetypeFor } from './portraitArchetype'
import {
  PORTRAIT_INK as INK,
  PORTRAIT_TEAM_PALETTES,
  type PortraitFigureProps,
  type PortraitTeam,
  portraitEyeColor,
  portraitIds,
} from './portraitPalettes'
import { portraitStyleFor } from './portraitStyles'
import { VeteranFigure } from './VeteranFigure'

const FIGURE_OF_RANK: Record<PortraitArchetype, ComponentType<PortraitFigureProps>> = {
  noble: NobleFigure,
  knight: KnightFigure,
  page: PageFigure,
  veteran: VeteranFigure,
}

/** A portrait in a brass ring, drawn in a 100 × 100 view box. */
export function Portrait({ archetype, ...figureMarkup }: PortraitFigureProps & { archetype: PortraitArchetype }) {
  // The rest object still holds these three, so the figure receives them too. Its palette is then
  // replaced by a copy in which the style's colours win over the team's, while the definitions
  // keep the plain team palette.
  const { ids, palette, style } = figureMarkup
  const Figure = FIGURE_OF_RANK[archetype]
  const clip = `url(#${ids.clip})`
  return (
    <>
      <PortraitDefs ids={ids} palette={palette} />
      <circle cx={50} cy={50} r={49.5} fill={`url(#${ids.frame})`} stroke={INK.outline} strokeWidth={0.4} />
      <circle cx={50} cy={50} r={46} fill={`url(#${ids.inner})`} stroke={INK.outline} strokeWidth={0.5} />
      <ellipse cx={36} cy={30} rx={20} ry={14} fill="#fff" opacity={0.07} clipPath={clip} />
      <g clipPath={clip}>
        <Figure {...figureMarkup} palette={{ ...palette, ...style.colours }} />
      </g>
      <circle cx={50} cy={50} r={46} fill="none" stroke={INK.backdrop} strokeWidth={2} opacity={0.55} />
      <PortraitRivets />
      <circle cx={50} cy={50} r={46.6} fill="none" stroke={INK.brassLight} strokeWidth={0.35} opacity={0.55} />
    </>
  )
}

interface AiPortraitProps {
  name: string
  team: PortraitTeam
  className?: string
}

/** The round portrait of a bot, in the colours of its team. */
export const AiPortrait = memo(function AiPortrait({ name, team, className }: AiPortraitProps) {
  // The ids depend on the archetype and team, not on the name. Two such bots on one page repeat
  // the same ids, which works because their definitions are equal as well.
  const archetype = portraitArchetypeFor(name)
  return (
    <svg
      className={className ? `pt-ai-portrait ${className}` : 'pt-ai-portrait'}
      viewBox="0 0 100 100"
      preserveAspectRatio="xMidYMid meet"
      aria-hidden="true"
      focusable="false"
      data-ai-archetype={archetype}
      style={OVERLAY_STYLE}
    >
      <Portrait
        archetype={archetype}
        ids={portraitIds(archetype, team)}
        palette={PORTRAIT_TEAM_PALETTES[team]}
        eyeColor={portraitEyeColor[team]}
        style={portraitStyleFor(name)}
      />
    </svg>
  )
})
