import { memo } from 'react'
import type { Rank } from '../../engine/rules/cards'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH, type CardDetail } from '../cardBox'
import type { SuitLetter } from '../suitLetters'
import { CornerIndex } from './CornerIndex'
import { cardFaceFill } from './cardFaceDefs'
import { CARD_FACE_SVGS } from './cardFaceSvgs'

const PAPER_RECT = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT, rx: 42 }

/** A card face without its border. The drawing is the same for all card widths. */
export const CardFace = memo(function CardFace(props: { rank: Rank; suit: SuitLetter; detail: CardDetail }) {
  const { rank, suit, detail } = props
  return (
    <>
      <rect {...PAPER_RECT} fill={cardFaceFill('face')} />
      <rect {...PAPER_RECT} fill={cardFaceFill('face-spot')} />
      {detail === 'rich' && (
        <>
          <rect {...PAPER_RECT} fill={cardFaceFill('fibre')} opacity={0.18} style={{ mixBlendMode: 'multiply' }} />
          {/* White copies of the corner symbols, slightly lower than the symbols themselves, which look like a
              highlight on their lower edges. */}
          <g opacity={0.65}>
            <CornerIndex rank={rank} suit={suit} ink="#fff" edge="#fff" offsetY={1.4} />
          </g>
        </>
      )}
      {/* biome-ignore lint/security/noDangerouslySetInnerHtml: our own drawing */}
      <g dangerouslySetInnerHTML={{ __html: CARD_FACE_SVGS[rank + suit] }} />
    </>
  )
})
