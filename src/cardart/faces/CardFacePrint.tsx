/*
 * Builds the print of one card as a fragment of SVG shapes, which needs an `svg` element around
 * it. `CentreArt` picks the middle by rank, and the rest of the print is the same for all ranks.
 * Later shapes cover earlier ones, so the dark outline comes last and lies on top of the art. The
 * colours refer to ids from `cardFaceDefs`, so those definitions must be in the page.
 */
import type { Rank } from '../../engine/rules/cards'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from '../cardBox'
import { CourtCardArt } from '../courts/CourtCardArt'
import type { SuitLetter } from '../suitLetters'
import { CardMedallion } from './CardMedallion'
import { CardPips } from './CardPips'
import { CornerIndex } from './CornerIndex'
import { cardFaceFill, cornerSymbolFill } from './cardFaceDefs'

type CardFacePrintProps = { rank: Rank; suit: SuitLetter }

/** All drawings on a card face, without the paper in the background. */
export function CardFacePrint({ rank, suit }: CardFacePrintProps) {
  const gold = cardFaceFill('gold')
  return (
    <>
      <rect x={20} y={20} width={660} height={940} rx={34} fill="none" stroke={gold} strokeWidth={3.5} />
      <g fill="none" opacity={0.55}>
        <rect x={34} y={34} width={632} height={912} rx={26} stroke={gold} strokeWidth={0.8} />
        <rect x={14} y={14} width={672} height={952} rx={38} stroke={cardFaceFill('gild-edge')} strokeWidth={2} />
      </g>
      <CornerIndex rank={rank} suit={suit} ink={cornerSymbolFill(suit)} edge="#1a0f02" />
      <CentreArt rank={rank} suit={suit} />
      <rect
        x={2}
        y={2}
        width={CARD_BOX_WIDTH - 4}
        height={CARD_BOX_HEIGHT - 4}
        rx={42}
        fill="none"
        stroke="rgba(0,0,0,0.5)"
        strokeWidth={3}
      />
    </>
  )
}

function CentreArt({ rank, suit }: CardFacePrintProps) {
  // The four number cases narrow `rank` to the keys of `PIP_LAYOUTS`. A rank without its own case
  // gets the court art.
  switch (rank) {
    case '7':
    case '8':
    case '9':
    case '10':
      return <CardPips rank={rank} suit={suit} />
    case 'A':
      return <CardMedallion suit={suit} />
    default:
      return <CourtCardArt rank={rank} suit={suit} accent={cardFaceFill('gold')} />
  }
}
