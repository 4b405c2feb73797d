import { memo } from 'react'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from '../cardBox'
import type { SuitLetter } from '../suitLetters'
import { CourtFigure } from './CourtFigure'
import { CourtDefs, CourtFrame, CourtFrameOrnaments } from './CourtFrame'
import { COURT_PALETTES, courtArtIds } from './courtArt'

interface CourtCardArtProps {
  rank: string
  suit: SuitLetter
  /** Fill of the panel behind the figure: a colour or a reference to a gradient. */
  accent: string
}

/** The centre of a king, queen or jack: a figure in a framed panel. */
export const CourtCardArt = memo(function CourtCardArt({ rank, suit, accent }: CourtCardArtProps) {
  const palette = COURT_PALETTES[suit]
  const ids = courtArtIds(rank, suit)
  return (
    <g transform={`translate(${CARD_BOX_WIDTH / 2} ${CARD_BOX_HEIGHT / 2})`}>
      <CourtDefs ids={ids} palette={palette} />
      <CourtFrame ids={ids} palette={palette} />
      <ellipse rx={170} ry={320} fill={accent} opacity={0.06} />
      <CourtFrameOrnaments ids={ids} palette={palette} />
      <svg
        x={-184}
        y={-344}
        width={368}
        height={688}
        viewBox="13 -3 74 138"
        preserveAspectRatio="xMidYMid meet"
        overflow="visible"
        aria-hidden="true"
      >
        <CourtFigure rank={rank} suit={suit} />
      </svg>
    </g>
  )
})
