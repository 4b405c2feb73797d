import { memo } from 'react'
import type { Rank } from '../../engine/rules/cards'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH, type CardDetail } from '../cardBox'
import type { SuitLetter } from '../suitLetters'
import { CornerIndex } from './CornerIndex'
import { facePaint } from './facePaints'
import { FACE_PRINTS } from './facePrints'

const PAPER = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT, rx: 42 }

/** Everything inside the border of a card face. It does not depend on the size of the card. */
export const CardFace = memo(function CardFace(props: { rank: Rank; suit: SuitLetter; detail: CardDetail }) {
  const { rank, suit, detail } = props
  return (
    <>
      <rect {...PAPER} fill={facePaint('face')} />
      <rect {...PAPER} fill={facePaint('face-spot')} />
      {detail === 'rich' && (
        <>
          <rect {...PAPER} fill={facePaint('fibre')} opacity={0.18} style={{ mixBlendMode: 'multiply' }} />
          {/* A highlight on the lower edge of the corner symbols. */}
          <g opacity={0.65}>
            <CornerIndex rank={rank} suit={suit} ink="#fff" edge="#fff" sunkBy={1.4} />
          </g>
        </>
      )}
      {/* biome-ignore lint/security/noDangerouslySetInnerHtml: our own drawing */}
      <g dangerouslySetInnerHTML={{ __html: FACE_PRINTS[rank + suit] }} />
    </>
  )
})
