/*
 * Builds the sample scenes of the table preview and lists them in PREVIEW_SCENES. Each table scene
 * fills a PreviewTable with fixed data and lays its own panels over it; the two bidding scenes
 * share BiddingScene, and the two scorecards differ only by variant. The callouts scene stands
 * apart and uses no table. A consumer picks an entry and calls its render function.
 */
import type { ReactNode } from 'react'
import { MustFollowPill } from './MustFollowPill'
import { PreviewBidPanel, type PreviewBidPanelProps } from './PreviewBidPanel'
import { PreviewDecisionModal } from './PreviewDecisionModal'
import { PreviewHandFan } from './PreviewHandFan'
import type { PreviewHudProps } from './PreviewHud'
import { PreviewSceneCallouts } from './PreviewSceneCallouts'
import { PreviewScorecard } from './PreviewScorecard'
import { PreviewTable } from './PreviewTable'
import { PreviewToast } from './PreviewToast'
import { PreviewTrickCard } from './PreviewTrickCard'
import { PreviewTrumpPick, type PreviewTrumpPickProps } from './PreviewTrumpPick'
import { PreviewTrumpSlot } from './PreviewTrumpSlot'
import { PREVIEW_SAMPLE_HAND } from './previewPlayers'
import { PREVIEW_SCORES } from './previewScores'

/**
 * as const keeps the literal names, from which the type of PreviewScene.group is derived. Without
 * it, any string would be accepted as a group.
 */
export const PREVIEW_SCENE_GROUPS = ['Gameplay', 'Bidding', 'Decision', 'Scorecard', 'Reference'] as const

export interface PreviewScene {
  id: string
  label: string
  group: (typeof PREVIEW_SCENE_GROUPS)[number]
  /**
   * A function, so a scene's element is created only when the scene is wanted.
   */
  render: () => ReactNode
}

/**
 * Common starting values. Scenes spread this object first and then override what differs, so a
 * change here reaches each scene that does not set the field itself.
 */
const SAMPLE_HUD: PreviewHudProps = {
  bid: 130,
  bidder: 'Jonas',
  trumpState: 'closed',
  trumpSuit: 'S',
  trick: 0,
  totalTricks: 8,
  teamA: 10,
  teamB: 10,
}

/**
 * Indices 2 and 6 are the two hearts of the sample hand, matching the suit of the pill. They refer
 * to the unsorted hand, although the fan displays it sorted.
 */
function PreviewSceneMain() {
  return (
    <PreviewTable
      sceneId="main"
      hud={{ ...SAMPLE_HUD, trick: 4, teamA: 8, teamB: 6 }}
      hiddenCards={5}
      turn={{ timerFraction: 0.62, seconds: 9, leader: true }}
    >
      <div className="vp-trick">
        <PreviewTrickCard rank="K" suit="H" position="top" />
        <PreviewTrickCard rank="A" suit="H" position="left" />
        <PreviewTrickCard rank="9" suit="H" position="right" />
      </div>
      <div className="vp-place-trump">
        <PreviewTrumpSlot />
      </div>
      <div className="vp-place-follow">
        <MustFollowPill suit="H" />
      </div>
      <PreviewHandFan cards={PREVIEW_SAMPLE_HAND} selectedIndex={2} playableIndices={[2, 6]} />
    </PreviewTable>
  )
}

interface BiddingSceneProps {
  sceneId: string
  hud: PreviewHudProps
  turn: { timerFraction: number; seconds: number }
  pick: PreviewTrumpPickProps
  /**
   * activeSeat and secondsLeft are left out because BiddingScene supplies them itself.
   */
  bid: Omit<PreviewBidPanelProps, 'activeSeat' | 'secondsLeft'>
  children?: ReactNode
}

/**
 * One pick supplies the cards of the fan, the cards to choose from and the number of closed cards
 * of the other players. Likewise turn.seconds feeds both the seat's countdown and the bid panel,
 * so the two cannot differ.
 */
function BiddingScene({ sceneId, hud, turn, pick, bid, children }: BiddingSceneProps) {
  return (
    <PreviewTable sceneId={sceneId} hud={hud} hiddenCards={pick.cards.length} turn={turn}>
      <PreviewHandFan cards={pick.cards} scale={0.95} />
      {children}
      <PreviewTrumpPick {...pick} />
      <PreviewBidPanel activeSeat="Jonas" secondsLeft={turn.seconds} {...bid} />
    </PreviewTable>
  )
}

/**
 * The hand as it stands in the first round of bidding: indices 0 to 3, so the selected index 2 is
 * still the ace of hearts.
 */
const FIRST_FOUR_CARDS = PREVIEW_SAMPLE_HAND.slice(0, 4)

/**
 * The highest bid is 70, so 60 and 70 are disabled and 80 is the lowest value left. The toast is
 * passed as a child and lands between the fan and the trump choice.
 */
function PreviewSceneBid1() {
  return (
    <BiddingScene
      sceneId="bid1"
      hud={{ ...SAMPLE_HUD, bid: 70, bidder: 'Selena' }}
      turn={{ timerFraction: 0.5, seconds: 7 }}
      pick={{ cards: FIRST_FOUR_CARDS, selectedIndex: 2 }}
      bid={{
        highestBid: 70,
        highestBidder: 'Selena',
        values: [60, 70, 80, 90, 100],
        selectedValue: 80,
        disabledValues: [60, 70],
        highlightedValue: 100,
        trumpGlyph: '♣',
      }}
    >
      <PreviewToast className="vp-place-outbid" text="Team B outbid you · Choose a new trump" warn />
    </BiddingScene>
  )
}

/**
 * Here all eight cards are on offer, and they are drawn narrower than the default of 70. With 120
 * as the highest bid, only that value is disabled.
 */
function PreviewSceneBid2() {
  return (
    <BiddingScene
      sceneId="bid2"
      hud={SAMPLE_HUD}
      turn={{ timerFraction: 0.78, seconds: 11 }}
      pick={{
        label: 'High-Ask · Choose new trump card',
        cards: PREVIEW_SAMPLE_HAND,
        selectedIndex: 0,
        cardWidth: 64,
      }}
      bid={{
        headline: 'High-Ask Phase',
        highestBid: 120,
        highestBidder: 'Selena',
        values: [120, 130, 140, 150],
        selectedValue: 130,
        disabledValues: [120],
        highlightedValue: 150,
        trumpGlyph: '♠',
      }}
    />
  )
}

/**
 * No turn is passed, so no seat is active and no countdown appears beside an avatar. At scale 0.85
 * the fan's cards are 127.5 wide.
 */
function PreviewSceneDecision() {
  return (
    <PreviewTable sceneId="decision" hud={SAMPLE_HUD} hiddenCards={8}>
      <PreviewHandFan cards={PREVIEW_SAMPLE_HAND} scale={0.85} />
      <PreviewDecisionModal bidValue={130} secondsLeft={8} />
    </PreviewTable>
  )
}

/**
 * The variant selects the sample data, the heading of the scorecard and the scene id, such as
 * "scorecard-success".
 */
function PreviewSceneScorecard({ variant }: { variant: keyof typeof PREVIEW_SCORES }) {
  const { lives, card } = PREVIEW_SCORES[variant]
  // lives is spread last so that its teamA and teamB replace the 10 and 10 of SAMPLE_HUD. With
  // hiddenCards at 0 the other players show no backs.
  return (
    <PreviewTable
      sceneId={`scorecard-${variant}`}
      hud={{ ...SAMPLE_HUD, trumpState: 'open', trick: 8, ...lives }}
      hiddenCards={0}
    >
      <PreviewScorecard variant={variant} nextHandSeconds={5} {...card} />
    </PreviewTable>
  )
}

/**
 * The ids of the table scenes are written a second time as sceneId, which forms the test id of the
 * table. Change both together.
 */
export const PREVIEW_SCENES: readonly PreviewScene[] = [
  { id: 'main', label: 'Live trick play', group: 'Gameplay', render: () => <PreviewSceneMain /> },
  { id: 'bid1', label: 'Bidding · 60–100', group: 'Bidding', render: () => <PreviewSceneBid1 /> },
  { id: 'bid2', label: 'Bidding · 120–150', group: 'Bidding', render: () => <PreviewSceneBid2 /> },
  { id: 'decision', label: 'Open / Closed decision', group: 'Decision', render: () => <PreviewSceneDecision /> },
  {
    id: 'scorecard-success',
    label: 'Scorecard · success',
    group: 'Scorecard',
    render: () => <PreviewSceneScorecard variant="success" />,
  },
  {
    id: 'scorecard-failure',
    label: 'Scorecard · failure',
    group: 'Scorecard',
    render: () => <PreviewSceneScorecard variant="failure" />,
  },
  { id: 'callouts', label: 'Component callouts', group: 'Reference', render: () => <PreviewSceneCallouts /> },
]
