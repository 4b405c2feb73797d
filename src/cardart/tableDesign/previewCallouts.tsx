/*
 * Holds the content of the symbol legend as data: boards of callouts, each with a name, an
 * explanation and a rendered sample. Most samples are the same components that the table scenes
 * are built from, so a change to one of them shows up in the legend too. The send card, the
 * partner badge and the winner's halo are plain markup instead, and depend on their CSS classes.
 * PreviewSceneCallouts maps over the list to draw it.
 */
import type { ReactNode } from 'react'
import { TableCard } from '../TableCard'
import { PreviewAvatar } from './PreviewAvatar'
import { PreviewMarker } from './PreviewMarker'
import { PreviewToast } from './PreviewToast'
import { LockedCard, PreviewTrumpSlot } from './PreviewTrumpSlot'

interface CalloutBoard {
  /**
   * Also the React key of the board, so no two boards may share a heading.
   */
  heading: string
  /**
   * Leave it out for a board that needs no introduction, as the last one does.
   */
  note?: string
  /**
   * Number of equal columns. Callouts fill them row by row, so eight callouts in four columns take
   * two rows.
   */
  columns: number
  /**
   * The name doubles as the React key within its board. The sample is a finished element, not a
   * function, so it cannot receive anything from the component that displays it.
   */
  callouts: readonly { name: string; text: string; sample: ReactNode }[]
}

/**
 * One element serves two callouts, the plain back and the first half of the reveal cue. React
 * elements are immutable descriptions, so each use is mounted separately.
 */
const GREEN_BACK = <TableCard back cardBackId="back_emerald" width={70} />

/**
 * The elements are created once, when the module loads, and their props are constants. Samples of
 * things that move are therefore still pictures: the timer ring stays at 0.7, and the reveal cue
 * sets a back and an ace side by side. Boards and callouts appear in the order given here.
 */
export const PREVIEW_CALLOUT_BOARDS: readonly CalloutBoard[] = [
  {
    heading: 'Invalid hand & in-game messages',
    note: 'Toast styles for the three invalid-hand cases plus general feedback.',
    columns: 3,
    callouts: [
      {
        name: 'No-opponent-trump',
        text: 'Hand is voided when neither opponent received any trump-suit card.',
        sample: <PreviewToast text="Invalid hand · No opponent trump cards" />,
      },
      {
        name: 'Low 4-card points',
        text: "Hand is voided when bidder's first 4 cards fall below the minimum points rule.",
        sample: <PreviewToast text="Invalid hand · Bidder's 4-card pts < threshold" warn />,
      },
      {
        name: 'Generic invalid hand',
        text: 'Catch-all message while the deck is being re-shuffled and re-dealt.',
        sample: <PreviewToast text="Invalid hand · Re-deal in progress" />,
      },
    ],
  },
  {
    heading: 'Card states & game markers',
    note: 'Visual vocabulary for face-downs, locked trump, dealer, leader, partner, and trick winner.',
    columns: 4,
    callouts: [
      {
        name: 'Normal face-down',
        text: 'Standard branded back — opponent hand or deck.',
        sample: GREEN_BACK,
      },
      {
        name: 'Face-down send',
        text: 'Distinct dashed gold border + diagonal "SEND" — gameplay action, not a deck card.',
        sample: (
          <span className="vp-send">
            <b>SEND</b>
          </span>
        ),
      },
      {
        name: 'Locked trump card',
        text: 'Closed trump — gold lock medallion over the branded back.',
        sample: <LockedCard />,
      },
      {
        name: 'Trump reveal cue',
        text: 'End-of-trick flip animation — back rotates to face with gold flash.',
        sample: (
          <>
            {GREEN_BACK}
            <span className="vp-callout__arrow">→</span>
            <TableCard rank="A" suit="S" width={70} />
          </>
        ),
      },
      {
        name: 'Dealer chip',
        text: "Gold token attached to the dealer's avatar.",
        sample: <PreviewMarker kind="dealer" />,
      },
      {
        name: 'Trick leader marker',
        text: 'Indicates which player led the current trick.',
        sample: <PreviewMarker kind="leader" />,
      },
      {
        name: 'Turn timer ring',
        text: 'Avatar ring drains from gold to red as time runs out.',
        sample: <PreviewAvatar initial="A" size={84} radius={38} timerFraction={0.7} />,
      },
      {
        name: 'Partner / team badge',
        text: 'Team color pip + label; bottom & top players are partners.',
        sample: <span className="vp-badge">Partner</span>,
      },
    ],
  },
  {
    heading: 'Trump system & winner highlight',
    columns: 4,
    callouts: [
      {
        name: 'Closed trump slot',
        text: 'Lock medallion + "TRUMP · CLOSED" caption.',
        sample: <PreviewTrumpSlot />,
      },
      {
        name: 'Open trump slot',
        text: 'Trump card revealed + suit glyph in red/black.',
        sample: <PreviewTrumpSlot state="open" rank="A" suit="H" />,
      },
      {
        name: 'Trick winner highlight',
        text: 'Gold halo glow on the winning played card before flying to winner.',
        sample: (
          <span className="vp-winner">
            <TableCard rank="K" suit="H" width={92} />
          </span>
        ),
      },
      {
        name: 'Outbid notice',
        text: 'Triggered when the other team raises — clears your trump pick.',
        sample: <PreviewToast text="Outbid · Choose new trump" warn />,
      },
    ],
  },
]
