/*
 * Builds the complete list of matches for a format before anything is played. Participants are
 * sorted by seed and placed in the first round, and later matches start empty. In the elimination
 * formats, each match carries the ids and slots to which its winner and loser move, so recording a
 * result only has to follow these links. Double elimination extends the matches of single
 * elimination with a losers' bracket and a grand final, whereas round robin matches have no links.
 */
import type { Bracket, BracketMatch, BracketParticipant, BracketSide, Slot } from './bracket'
import { bracketExponent, sortBySeed, standardSeedOrder } from './seeding'

const SIDE_LETTERS = { winners: 'w', losers: 'l', grand_final: 'gf' } as const
const GRAND_FINAL_ID = 'm-gf-0-0'

const createMatchId = (side: BracketSide, round: number, index: number) => `m-${SIDE_LETTERS[side]}-${round}-${index}`
const slotForIndex = (index: number): Slot => (index % 2 === 0 ? 'A' : 'B')
const halfIndex = (index: number) => Math.floor(index / 2)

const emptyMatch = (side: BracketSide, roundIndex: number, matchIndex: number, bestOf: number): BracketMatch => ({
  id: createMatchId(side, roundIndex, matchIndex),
  roundIndex,
  matchIndex,
  side,
  bestOf,
  status: 'pending',
})

/** Returns the participants and the status of a new match. If one participant is missing, the other gets a bye. */
const createPairing = (a: string | undefined, b: string | undefined) => {
  const status: BracketMatch['status'] = a !== undefined && b !== undefined ? 'scheduled' : 'bye'
  return {
    status,
    ...(a !== undefined && { participantA: a }),
    ...(b !== undefined && { participantB: b }),
    ...(status === 'bye' && { winnerId: a ?? b }),
  }
}

export function buildSingleElimBracket(participants: readonly BracketParticipant[], bestOf = 1): Bracket {
  if (participants.length < 2) throw new Error('Single-elim bracket requires at least 2 participants')
  const rounds = bracketExponent(participants.length)
  return {
    format: 'single_elim',
    participantCount: participants.length,
    matches: winnersMatches(participants, bestOf),
    roundsPerSide: { winners: rounds },
  }
}

function winnersMatches(participants: readonly BracketParticipant[], bestOf: number): BracketMatch[] {
  const participantsBySeed = sortBySeed(participants)
  const rounds = bracketExponent(participantsBySeed.length)
  const order = standardSeedOrder(rounds)
  // Seeds count from 1, the array from 0. The position after sorting matters, not the `seed`
  // value. Seeds beyond the last participant give undefined, hence a bye: with 5 participants,
  // slot 1 asks for seed 8 and seed 1 advances. Two empty slots never meet, because one of the two
  // seeds is in the better half, which is full.
  const participantIdInSlot = (slot: number) => participantsBySeed[(order[slot] ?? 0) - 1]?.id
  const matches: BracketMatch[] = []
  for (let round = 0; round < rounds; round++) {
    for (let index = 0; index < 2 ** (rounds - round - 1); index++) {
      matches.push({
        ...emptyMatch('winners', round, index, bestOf),
        ...(round === 0 && createPairing(participantIdInSlot(2 * index), participantIdInSlot(2 * index + 1))),
        ...(round < rounds - 1 && {
          nextWinnerMatchId: createMatchId('winners', round + 1, halfIndex(index)),
          nextWinnerSlot: slotForIndex(index),
        }),
      })
    }
  }
  // Earlier rounds come first. `countParticipants` relies on this order, because it goes through
  // the list once.
  return matches
}

export function buildDoubleElimBracket(participants: readonly BracketParticipant[], bestOf = 1): Bracket {
  if (participants.length < 4) throw new Error('Double-elim requires at least 4 participants')
  const winnersRounds = bracketExponent(participants.length)
  const losersRounds = 2 * winnersRounds - 1

  // Adds the links that single elimination lacks. With 8 participants, the loser of `m-w-0-3`
  // moves to slot B of `m-l-0-1`, and the loser of `m-w-2-0` to slot B of `m-l-3-0`.
  const winners = winnersMatches(participants, bestOf).map((match): BracketMatch => {
    const { roundIndex: round, matchIndex: index } = match
    return {
      ...match,
      ...(round === winnersRounds - 1 && { nextWinnerMatchId: GRAND_FINAL_ID, nextWinnerSlot: 'A' }),
      // Losers of the first winners' round play each other. Losers of later winners' rounds play against players who
      // are still in the losers' bracket.
      nextLoserMatchId:
        round === 0 ? createMatchId('losers', 0, halfIndex(index)) : createMatchId('losers', 2 * round - 1, index),
      nextLoserSlot: round === 0 ? slotForIndex(index) : 'B',
    }
  })

  // Number of matches in a round of the losers' bracket. Rounds come in pairs of equal size, and each pair has half as
  // many matches as the previous one.
  const sizeOf = (round: number) => Math.max(1, 2 ** (winnersRounds - halfIndex(round) - 2))
  // With 8 participants there are 3 winners' rounds and 5 losers' rounds with 2, 2, 1, 1 and 1
  // matches.
  const losers: BracketMatch[] = []
  for (let round = 0; round < losersRounds; round++) {
    const isLast = round === losersRounds - 1
    // If the next round has the same size, winners keep their index and take slot A, leaving B to
    // players from the winners' bracket. Otherwise two winners meet: index 1 moves to match 0,
    // slot B.
    const keepsIndex = sizeOf(round + 1) === sizeOf(round)
    for (let index = 0; index < sizeOf(round); index++) {
      losers.push({
        ...emptyMatch('losers', round, index, bestOf),
        nextWinnerMatchId: isLast
          ? GRAND_FINAL_ID
          : createMatchId('losers', round + 1, keepsIndex ? index : halfIndex(index)),
        nextWinnerSlot: isLast ? 'B' : keepsIndex ? 'A' : slotForIndex(index),
      })
    }
  }

  return {
    format: 'double_elim',
    participantCount: participants.length,
    matches: [...winners, ...losers, emptyMatch('grand_final', 0, 0, bestOf)],
    roundsPerSide: { winners: winnersRounds, losers: losersRounds },
  }
}

/**
 * Pairs every participant with every other one, by the circle method: the first stays fixed while the others rotate.
 */
export function buildRoundRobinBracket(participants: readonly BracketParticipant[], bestOf = 1): Bracket {
  if (participants.length < 2) throw new Error('Round-robin requires at least 2 participants')
  const [first, ...others]: (string | undefined)[] = sortBySeed(participants).map(({ id }) => id)
  // An odd number of participants gets an empty place, and whoever is paired with it has a bye in
  // that round.
  if (others.length % 2 === 0) others.push(undefined)
  const rounds = others.length
  const matches: BracketMatch[] = []
  for (let round = 0; round < rounds; round++) {
    // The first and the last of the line meet, then the second and the second to last, and so on
    // inwards.
    const line = [first, ...others]
    for (let index = 0; index < line.length / 2; index++) {
      matches.push({
        ...emptyMatch('winners', round, index, bestOf),
        id: `m-rr-${round}-${index}`,
        ...createPairing(line[index], line[line.length - 1 - index]),
      })
    }
    // Moves the last to the front: p02 p03 p04 becomes p04 p02 p03. After as many rounds as there
    // are others, everybody has met once.
    others.unshift(others.pop())
  }
  return { format: 'round_robin', participantCount: participants.length, matches, roundsPerSide: { winners: rounds } }
}
