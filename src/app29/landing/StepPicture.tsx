/*
 * Draws the small picture beside each step of the rules out of three pieces: open cards, closed
 * cards and discs with a text. StepPicture looks up the finished drawing by step id. Each piece is
 * drawn around its own origin and then placed by transformOf, in units of the 160 by 96 view box.
 * The pictures only repeat what the text says, so they are hidden from screen readers.
 */
import type { ReactNode } from 'react'
import { SUIT_PATHS } from '../../cardart/faces/suitPaths'
import type { SuitLetter } from '../../cardart/suitLetters'
import type { StepId } from './landingTexts'
import './StepPicture.css'

/**
 * The point is the centre of the piece. Turn is in degrees, clockwise when positive, and counts as
 * 0 when left out.
 */
type CardPosition = { x: number; y: number; turn?: number }

/**
 * The order matters: with the translation first, a piece turns about its own centre, while the
 * reverse would swing it around the corner of the view box.
 */
const transformOf = ({ x, y, turn = 0 }: CardPosition) => `translate(${x} ${y}) rotate(${turn})`

/**
 * The card measures 30 by 42 around the origin. The frame of the best card reaches 2 units further
 * on each side, hence -17 and 34 in place of -15 and 30.
 */
const OpenCard = ({
  rank,
  suit,
  isBest,
  ...position
}: CardPosition & { rank: string; suit: SuitLetter; isBest?: boolean }) => (
  <g className="k29-step-card" transform={transformOf(position)}>
    <rect x="-15" y="-21" width="30" height="42" rx="4" />
    {isBest && <rect className="k29-step-best" x="-17" y="-23" width="34" height="46" rx="6" />}
    <g className={suit === 'H' || suit === 'D' ? 'is-red' : undefined}>
      <text x="-7" y="-9">
        {rank}
      </text>
      <path d={SUIT_PATHS[suit]} transform="translate(3 6) scale(.14)" />
    </g>
  </g>
)

/**
 * It has the same outline as OpenCard, so that both kinds fit together in the trump picture.
 */
const ClosedCard = (position: CardPosition) => (
  <g className="k29-step-back" transform={transformOf(position)}>
    <rect x="-15" y="-21" width="30" height="42" rx="4" />
    <path d="M0-12 8 0 0 12-8 0Z" />
  </g>
)

/**
 * The baseline of the text lies 4.5 below the centre, which brings the digits to about the middle
 * of the disc. Without a team the data attribute is left out.
 */
const TextDisc = ({ text, team, ...position }: CardPosition & { text: string; team?: 'red' | 'gold' }) => (
  <g className="k29-step-disc" data-team={team} transform={transformOf(position)}>
    <circle r="13" />
    <text y="4.500">{text}</text>
  </g>
)

/**
 * The Record type demands a picture for every StepId, so a new step does not compile without one.
 * The eight cards stand 13 apart, with 25 more after the fourth: the card at index 3 lies at 22 +
 * 39 = 61, the next at 22 + 52 + 25 = 99, which shows two rounds of four. Within each round the
 * turn runs from -7.5 to 7.5. SVG paints in document order, so the winning Jack comes last in the
 * trick and lies on top.
 */
const STEP_PICTURES: Readonly<Record<StepId, ReactNode>> = {
  seats: (
    <>
      <ellipse className="k29-step-table" cx="80" cy="48" rx="48" ry="26" />
      <TextDisc x={80} y={78} text="1" team="red" />
      <TextDisc x={134} y={48} text="2" team="gold" />
      <TextDisc x={80} y={18} text="3" team="red" />
      <TextDisc x={26} y={48} text="4" team="gold" />
    </>
  ),
  cards: [0, 1, 2, 3, 4, 5, 6, 7].map((cardIndex) => (
    <ClosedCard
      key={cardIndex}
      x={22 + cardIndex * 13 + (cardIndex > 3 ? 25 : 0)}
      y={50}
      turn={((cardIndex % 4) - 1.5) * 5}
    />
  )),
  bid: (
    <>
      {['16', '17', '18', '19'].map((bid, index) => (
        <TextDisc key={bid} x={32 + index * 32} y={30} text={bid} />
      ))}
      {['21', '…', '28'].map((bid, index) => (
        <TextDisc key={bid} x={48 + index * 32} y={66} text={bid} team="red" />
      ))}
    </>
  ),
  trump: (
    <>
      <OpenCard x={42} y={52} turn={-14} rank="9" suit="S" />
      <OpenCard x={64} y={47} turn={-5} rank="A" suit="C" />
      <OpenCard x={110} y={52} turn={13} rank="7" suit="D" />
      <g className="k29-step-chosen">
        <ClosedCard x={87} y={38} turn={4} />
      </g>
    </>
  ),
  trick: (
    <>
      <OpenCard x={50} y={48} turn={-78} rank="K" suit="H" />
      <OpenCard x={80} y={28} turn={4} rank="10" suit="H" />
      <OpenCard x={110} y={48} turn={82} rank="8" suit="H" />
      <OpenCard x={80} y={62} turn={-3} rank="J" suit="H" isBest />
    </>
  ),
  count: (
    <text className="k29-step-sum" x="80" y="58">
      28<tspan dx="5">+</tspan>
      <tspan dx="5">1</tspan>
    </text>
  ),
}

/** Picture for one step of the rules. */
export const StepPicture = ({ step }: { step: StepId }) => (
  <svg className="k29-step-picture" viewBox="0 0 160 96" aria-hidden="true" focusable="false">
    {STEP_PICTURES[step]}
  </svg>
)
