import { otherTeam, type Team } from '../../engine/rules/seats'
import type { SummaryContent, SummaryHand, SummaryTeam } from '../../table/summary/summaryContent'
import { Bn } from '../brand/Bn'
import type { KestaniHandRecord, KestaniMatchSummaryEnvelope } from '../handOff/matchSummary'
import { STARTING_LIFE_POINTS } from '../rules/lifePoints'

/** The name of the local player in the match summary. */
const LOCAL_PLAYER_NAME = 'You'

/** Returns the winning team; team A in a draw. */
const winnerOf = ({ teamA, teamB }: KestaniMatchSummaryEnvelope): Team => (teamA.score >= teamB.score ? 'A' : 'B')

export function isVictory(summary: KestaniMatchSummaryEnvelope): boolean {
  if (summary.outcome !== 'draw') return summary.outcome === 'win'
  return summary[`team${winnerOf(summary)}`].players.includes(LOCAL_PLAYER_NAME)
}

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
  const winner = winnerOf(summary)
  const loser = otherTeam(winner)
  const handCount = `${hands.length} ${hands.length === 1 ? 'hand' : 'hands'}`
  const team = (letter: Team): SummaryTeam => {
    const { name, players } = summary[`team${letter}`]
    return {
      name,
      shortName: letter,
      players: players.map((player) => ({ name: player })),
      score: hands.filter((hand) => hand.winnerTeam === letter).length,
      lifeText: `Life · ${finalLifePoints[letter]}`,
    }
  }
  const lives = (letter: Team) => ({
    label: `${summary[`team${letter}`].name} life`,
    left: finalLifePoints[letter],
    text: `${finalLifePoints[letter]} / ${STARTING_LIFE_POINTS[letter]}`,
  })
  const winners = summary[`team${winner}`]
  return {
    isSample: false,
    eyebrow: 'Match Complete',
    heading: isWon ? 'Victory' : 'Match Over',
    headingAside: <Bn className="k29ms-aside"> · {isWon ? 'জয়' : 'পরাজয়'}</Bn>,
    chip: { team: winner, text: `${winners.name} wins · ${winners.players.join(' & ')}` },
    line: `${handCount} played · ${summary[`team${loser}`].name}'s life dropped to ${finalLifePoints[loser]}.`,
    scoreLabel: 'Hands won',
    teams: { A: team('A'), B: team('B') },
    winner,
    lives: [lives('A'), lives('B')],
    mvp: {
      name: mvp.player,
      avatarName: mvp.player,
      tag: `Team ${mvp.team} · ${mvp.bidsWon} ${mvp.bidsWon === 1 ? 'bid' : 'bids'} won`,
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
