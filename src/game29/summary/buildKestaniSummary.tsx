/*
 * Converts the stored envelope of a match into the content that the shared summary page draws. The
 * local player is recognised by display name, which settles the own team, and from that follow the
 * team names, the heading and the result line. Teams keep their letters A and B throughout; only
 * their names depend on whose side the player is on. Nothing in the envelope is changed.
 */
import type { Team } from '../../engine/rules/seats'
import { formatCountedNoun } from '../../shell/texts/countedNoun'
import {
  type LastHand,
  OTHER_TEAM_NAMES,
  OWN_TEAM_NAMES,
  RESULT_HEADINGS,
  resultText,
} from '../../table/summary/ownSideTexts'
import type { SummaryContent, SummaryHand, SummaryTeam } from '../../table/summary/summaryContent'
import { Bn } from '../brand/Bn'
import type { KestaniHandRecord, KestaniMatchSummaryEnvelope } from '../handOff/matchSummary'
import { STARTING_LIFE_POINTS } from '../rules/lifePoints'

/** The name of the local player in the match summary. */
const LOCAL_PLAYER_NAME = 'You'

/** Returns the winning team; team A in a draw. */
const winnerOf = ({ teamA, teamB }: KestaniMatchSummaryEnvelope): Team => (teamA.score >= teamB.score ? 'A' : 'B')

/**
 * If team A does not contain the local player, the answer is B, without a look at team B.
 */
const ownTeamOf = ({ teamA }: KestaniMatchSummaryEnvelope): Team =>
  teamA.players.includes(LOCAL_PLAYER_NAME) ? 'A' : 'B'

/**
 * A draw is decided by `winnerOf`, so the heading agrees with the `winner` field. With equal
 * scores, a player of team A sees a victory and a player of team B a defeat.
 */
export function isVictory(summary: KestaniMatchSummaryEnvelope): boolean {
  return summary.outcome === 'draw' ? winnerOf(summary) === ownTeamOf(summary) : summary.outcome === 'win'
}

/**
 * Describes the final hand for the result line. A null bidder stands for the local player, and the
 * bid counts as made if the bidder plays in the team that won the hand. If a player of team A bids
 * and team B wins the hand, `isMade` is false.
 */
function lastHandOf(summary: KestaniMatchSummaryEnvelope): LastHand | null {
  // `at(-1)` is undefined for a match without hands, which leads to null.
  const hand = summary.hands.at(-1)
  return hand
    ? {
        number: hand.n,
        bidder: hand.bidder === LOCAL_PLAYER_NAME ? null : hand.bidder,
        bid: hand.bid,
        isMade: summary[`team${hand.winnerTeam}`].players.includes(hand.bidder),
      }
    : null
}

/**
 * A heart trump that was never revealed reads `Trump ♥ hidden` and is drawn in red.
 */
const handRow = (hand: KestaniHandRecord): SummaryHand => ({
  number: hand.n,
  bidText: `${hand.bidder} bid ${hand.bid}`,
  trump: {
    text: `Trump ${hand.trumpSuit}${hand.trumpRevealed ? '' : ' hidden'}`,
    isRed: hand.trumpSuit === '♥' || hand.trumpSuit === '♦',
  },
  note: hand.meta,
  pointsA: hand.capturedA,
  pointsB: hand.capturedB,
  highlightedTeam: hand.winnerTeam,
  winner: hand.winnerTeam,
})

/** Converts a match of Kestani 29 into the summary format that it shares with Velmora 304. */
export function buildKestaniSummary(summary: KestaniMatchSummaryEnvelope): SummaryContent {
  const { hands, mvp, finalLifePoints } = summary
  const isWon = isVictory(summary)
  const ownTeam = ownTeamOf(summary)
  // The letter alone does not tell whose team it is: for a player in team B, letter B gets the
  // own-team names.
  const namesOf = (letter: Team) => (letter === ownTeam ? OWN_TEAM_NAMES : OTHER_TEAM_NAMES)
  const handCount = formatCountedNoun(hands.length, 'hand')
  // The score shown is the number of hands won, not the `score` of the envelope, which only
  // `winnerOf` uses. Hands won by A, B and A give 2 and 1.
  const team = (letter: Team): SummaryTeam => ({
    ...namesOf(letter),
    players: summary[`team${letter}`].players.map((player) => ({ name: player })),
    score: hands.filter((hand) => hand.winnerTeam === letter).length,
    lifeText: `Life · ${finalLifePoints[letter]}`,
  })
  // A team with 4 points left shows `4 / 10`; the second number is its starting value.
  const lives = (letter: Team) => ({
    label: `${namesOf(letter).name}’s life`,
    left: finalLifePoints[letter],
    text: `${finalLifePoints[letter]} / ${STARTING_LIFE_POINTS[letter]}`,
  })
  return {
    isSample: false,
    eyebrow: `Match Complete · ${handCount}`,
    heading: RESULT_HEADINGS[isWon ? 'win' : 'loss'],
    headingAside: <Bn className="k29ms-aside"> · {isWon ? 'জয়' : 'পরাজয়'}</Bn>,
    line: resultText(isWon, lastHandOf(summary)),
    scoreLabel: 'Hands won',
    teams: { A: team('A'), B: team('B') },
    winner: winnerOf(summary),
    lives: [lives('A'), lives('B')],
    mvp: {
      name: mvp.player,
      avatarName: mvp.player,
      tag: `${namesOf(mvp.team).name} · ${formatCountedNoun(mvp.bidsWon, 'bid')} won`,
      before: 'Carried ',
      highlight: String(mvp.pointsCaptured),
      after: ` card points across ${handCount} for the winning side.`,
      total: mvp.pointsCaptured,
      totalLabel: 'Points captured',
    },
    players: [],
    hands: hands.map(handRow),
  }
}
