import { memo } from 'react'
import type { Rank } from '../../engine/rules/cards'
import type { CardDetail } from '../cardBox'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from '../cardBox'
import { CourtCardArt } from '../courts/CourtCardArt'
import type { SuitLetter } from '../suitLetters'
import { CardMedallion } from './CardMedallion'
import { CardPips } from './CardPips'
import { CornerIndex } from './CornerIndex'
import { facePaint } from './facePaints'

const CARD = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT }

/** Everything inside the outline of a face; the same whatever its size, so it is drawn once a card. */
export const CardFace = memo(function CardFace(props: { rank: Rank; suit: SuitLetter; detail: CardDetail }) {
  const { rank, suit, detail } = props
  const gold = facePaint('gold')
  return (
    <>
      <rect {...CARD} rx={42} fill={facePaint('face')} />
      <rect {...CARD} rx={42} fill={facePaint('face-spot')} />
      {detail === 'rich' && (
        <rect {...CARD} rx={42} fill={facePaint('fibre')} opacity={0.18} style={{ mixBlendMode: 'multiply' }} />
      )}
      <rect x={20} y={20} width={660} height={940} rx={34} fill="none" stroke={gold} strokeWidth={3.5} />
      {detail !== 'plain' && (
        <g fill="none" opacity={0.55}>
          <rect x={34} y={34} width={632} height={912} rx={26} stroke={gold} strokeWidth={0.8} />
          <rect x={14} y={14} width={672} height={952} rx={38} stroke={facePaint('gild-edge')} strokeWidth={2} />
        </g>
      )}
      <g transform="translate(82 130)">
        <CornerIndex rank={rank} suit={suit} embossed={detail === 'rich'} />
      </g>
      <g transform="translate(618 850) rotate(180)">
        <CornerIndex rank={rank} suit={suit} embossed={detail === 'rich'} />
      </g>
      <Centre rank={rank} suit={suit} />
      <rect x={2} y={2} width={696} height={976} rx={42} fill="none" stroke="rgba(0,0,0,0.5)" strokeWidth={3} />
    </>
  )
})

function Centre({ rank, suit }: { rank: Rank; suit: SuitLetter }) {
  switch (rank) {
    case '7':
    case '8':
    case '9':
    case '10':
      return <CardPips rank={rank} suit={suit} />
    case 'A':
      return <CardMedallion suit={suit} />
    default:
      return <CourtCardArt rank={rank} suit={suit} accent={facePaint('gold')} />
  }
}
