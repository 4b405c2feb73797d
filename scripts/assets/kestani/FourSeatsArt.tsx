/*
 * Draws a fan of three closed cards at each of four seats, as groups that need an svg element
 * around them. Each seat is moved first and then turned, so the pivot 70 units below its cards
 * points towards the middle of the table.
 */
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from '../../../src/cardart/cardBox'
import { Alpona } from './Alpona'

const WIDTH = 66

/** Partners sit opposite each other and have cards of the same colour. */
const SEATS = [
  { x: 160, y: 30, turn: 0, ground: '#8f2418' },
  { x: 258, y: 96, turn: 90, ground: '#7a4a10' },
  { x: 160, y: 162, turn: 180, ground: '#8f2418' },
  { x: 62, y: 96, turn: 270, ground: '#7a4a10' },
] as const

/** Four hands of face-down cards, one for each seat. */
export const FourSeatsArt = () =>
  SEATS.map(({ x, y, turn, ground }) => (
    <g key={turn} transform={`translate(${x} ${y}) rotate(${turn})`}>
      {[-14, 0, 14].map((tilt) => (
        <g key={tilt} transform={`rotate(${tilt} 0 70)`}>
          <ClosedHandCard ground={ground} />
        </g>
      ))}
    </g>
  ))

function ClosedHandCard({ ground }: { ground: string }) {
  // The height follows from the shared card box, so these cards keep its proportions. The
  // ornament, 400 * .14 = 56 units wide, fits into the coloured field of 60.
  const height = (WIDTH * CARD_BOX_HEIGHT) / CARD_BOX_WIDTH
  return (
    <>
      <rect x={-WIDTH / 2 - 1} y={-height / 2 + 1} width={WIDTH + 2} height={height + 2} rx={6} opacity={0.4} />
      <rect x={-WIDTH / 2} y={-height / 2} width={WIDTH} height={height} rx={5} fill="#f8ecd2" />
      <rect x={-WIDTH / 2 + 3} y={-height / 2 + 3} width={WIDTH - 6} height={height - 6} rx={3} fill={ground} />
      <g color="#f7dfae" transform="scale(.14)" strokeWidth={3}>
        <Alpona />
      </g>
    </>
  )
}
