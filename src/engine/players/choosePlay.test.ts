/*
 * Checks the bots' card play by building small positions and comparing the chosen card with the
 * expected one. `botView` and `trick` turn short card strings into what a seat can see, and `play`
 * sends that view through `chooseBotAction` at a given level. Some tests call the scoring,
 * prediction and trick analysis directly, so that a wrong number shows up even where the chosen
 * card would stay the same. Throughout, P1 and P3 play against P2 and P4, and the turn passes from
 * P1 to P2, P3 and P4. The last tests cover legality, playing styles and delays.
 */
import { describe, expect, it } from 'vitest'
import { card, cards } from '../rules/cards.fixture'
import type { BotLevel } from './botActions'
import { pacedBotDelay } from './botPacing'
import type { BotView } from './botView'
import { botView, trick } from './botView.fixture'
import { chooseBotAction } from './chooseBotAction'
import { chooseStyledCard } from './chooseStyledCard'
import { scoreCardHeuristic } from './scoreCardHeuristic'
import { analyzeTrickContext } from './trickContext'
import { predictSeatResponse, scoreCardLookahead, seatsStillToPlay } from './trickLookahead'

const HEARTS_REVEALED = { trumpRevealed: true, trumpSuit: 'hearts' } as const

/**
 * Offers every held card as legal, without checking suits. A case must therefore use a hand in
 * which the bot may really choose between all cards. The result is undefined if the bot returns
 * anything but a card, so such a case fails its comparison.
 */
function play(view: BotView, level: BotLevel): string | undefined {
  const legalActions = view.hand.map(({ id }) => ({ type: 'PLAY_CARD', cardId: id }) as const)
  const result = chooseBotAction(view, legalActions, level, 'PLAY_CARD')
  return result?.type === 'PLAY_CARD' ? result.cardId : undefined
}

describe('standard bots', () => {
  // The scores stand in the order of the hand, and the card with the highest one is expected: with
  // 19.7, 32.7 and -3 for 7♥, J♥ and 8♠, the bot trumps with the jack.
  it.each([
    ['take a king with the ace', botView('P2', 'A♥ 7♥', { currentTrick: trick('P1', 'K♥') }), [17, -2.5], 'A-hearts'],
    ['lead low', botView('P2', 'J♠ 7♠ 8♥ K♦'), [-25, 4, 2, -0.4], '7-spades'],
    ['take the smaller id on a tie', botView('P2', '8♥ 8♣'), [2, 2], '8-clubs'],
    [
      'feed the partner in the last seat',
      botView('P4', '10♥ 7♥ J♥', { currentTrick: trick('P1', '8♥ 9♥ Q♥') }),
      [15, 0, 0],
      '10-hearts',
    ],
    [
      'trump an ace',
      botView('P2', '7♥ J♥ 8♠', { ...HEARTS_REVEALED, currentTrick: trick('P1', 'A♣') }),
      [19.7, 32.7, -3],
      'J-hearts',
    ],
  ] as const)('%s', (_name, view, scores, id) => {
    const context = analyzeTrickContext(view)
    const cardScores = view.hand.map((held) => scoreCardHeuristic(held, view.hand, context))
    cardScores.forEach((score, i) => {
      expect(score).toBeCloseTo(scores[i], 9)
    })
    expect(play(view, 2)).toBe(id)
    // Reversing the hand must not change the choice. This matters for the tie between 8♥ and 8♣,
    // which both score 2: the id decides, and '8-clubs' sorts before '8-hearts'.
    expect(play({ ...view, hand: view.hand.toReversed() }, 2)).toBe(id)
  })

  // The trump is not revealed here, but P3 owns it and so knows from its closed card that 7♥ is a
  // trump.
  const HIDDEN_HEARTS = { trumpOwner: 'P3', closedTrumpCard: card('7♥') } as const
  it.each([
    ['while their partner is winning', 'J♠ 8♠', HEARTS_REVEALED],
    ['under a higher trump', 'A♠ 9♥', HEARTS_REVEALED],
    ['that is still hidden while their partner is winning', 'J♠ 8♠', HIDDEN_HEARTS],
  ])('do not waste a trump %s', (_name, plays, trump) => {
    // P3 cannot follow spades. Its 7♥ would either overtake P1, its partner, or lose to the 9♥ of
    // P2, so K♣ has to go instead.
    expect(play(botView('P3', '7♥ K♣', { ...trump, currentTrick: trick('P1', plays) }), 2)).toBe('K-clubs')
  })

  it('keep their jack if another card takes the trick, but only as the last player', () => {
    // P4 plays last, so the cards on the table settle what is needed. On hearts no diamond can
    // win, and the 7♦ goes. A♦ is enough against K♦ and 10♦, but only J♦ beats the 9♦ in the last
    // call.
    const playAfter = (plays: string) => play(botView('P4', 'J♦ A♦ 7♦', { currentTrick: trick('P1', plays) }), 2)
    expect(playAfter('7♥ Q♥ K♥')).toBe('7-diamonds')
    expect(playAfter('8♦ K♦ 10♦')).toBe('A-diamonds')
    expect(playAfter('8♦ K♦ 9♦')).toBe('J-diamonds')
  })
})

describe('standard and elite bots lead from the second trick on', () => {
  // All four players follow suit, so this trick reveals no missing suit. It only moves the game
  // past the first trick.
  const FOLLOWED = trick('P1', 'K♦ 9♦ 7♦ Q♦')
  // P4 leads, so the 7♣ comes from P3, an opponent of P2. From then on P3 may trump a spade, which
  // makes even the highest spade a risky lead.
  const P3_LACKS_SPADES = trick('P4', '7♠ K♠ 8♠ 7♣')
  it.each([
    ['a jack that nobody can beat', 'J-spades', 'J♠ 7♠ 8♥ A♣', [FOLLOWED]],
    ['a nine once the jack has been played', '9-clubs', '9♠ 9♣ 7♥', [trick('P1', 'J♣ Q♣ 7♣ 8♣')]],
    ['no jack that an opponent may trump', '8-hearts', 'J♠ 8♥ K♦', [P3_LACKS_SPADES]],
    ['no such nine either', '8-hearts', '9♠ 8♥ K♦ 9♦', [trick('P4', 'J♠ K♠ 8♠ 7♣')]],
  ])('%s', (_name, id, hand, completedTricks) => {
    const view = botView('P2', hand, { completedTricks })
    expect([play(view, 2), play(view, 3)]).toEqual([id, id])
  })
})

describe('standard and elite bots give points to a sure trick of their partner', () => {
  const HEARTS_OF_P3 = { trumpOwner: 'P3', closedTrumpCard: card('7♥') } as const
  const P4_LACKS_CLUBS = [trick('P1', 'K♣ Q♣ 10♣ 7♦')]
  // P4 discards on clubs and then on hearts. With hearts as trumps it can neither follow a club
  // nor trump it, so the partner's J♣ is sure again.
  const P4_LACKS_BOTH = [...P4_LACKS_CLUBS, trick('P1', 'Q♥ 8♥ K♥ 8♦')]
  // P3 plays after its partner P1 and before P4, so a trick is sure only if P4 cannot take it.
  // Under J♣ the bot gives its 9♣, but under 10♣ it keeps it, because J♣ is still out.
  it.each([
    ['if nobody can beat its card', 'A♣ 9♣ 7♣', 'J♣ 8♣', {}, '9-clubs'],
    ['not if its card may be beaten', 'A♣ 9♣ 7♣', '10♣ 8♣', {}, '7-clubs'],
    ['not if the next opponent may trump it', '9♣ 7♣', 'J♣ 8♣', { completedTricks: P4_LACKS_CLUBS }, '7-clubs'],
    [
      'unless that opponent has no trumps either',
      '9♣ 7♣',
      'J♣ 8♣',
      { ...HEARTS_REVEALED, completedTricks: P4_LACKS_BOTH },
      '9-clubs',
    ],
    ['also with trumps, but not with their 9', '9♥ A♥ 8♥', 'J♥ 7♥', HEARTS_REVEALED, 'A-hearts'],
    ['also if only this bot knows that trumps were led', '7♥ 9♥ K♥', 'J♥ Q♥', HEARTS_OF_P3, 'K-hearts'],
  ])('%s', (_name, hand, plays, change, id) => {
    const view = botView('P3', hand, { ...change, currentTrick: trick('P1', plays) })
    expect([play(view, 2), play(view, 3)]).toEqual([id, id])
  })

  it('also after the partner has opened the trump, unless another card lies face down', () => {
    const faceDown = { card: null, closed: true }
    // `first` is the card of P2, the partner of P4, and `second` that of P3, an opponent. P1 has
    // led A♣, which P4 cannot follow.
    const playAfter = (first: object, second: object) => {
      const playedCards = [
        { playerId: 'P1', card: card('A♣') },
        { playerId: 'P2', ...first },
        { playerId: 'P3', ...second },
      ] as const
      const currentTrick = { trickNumber: 1, leader: 'P1', playedCards } as BotView['currentTrick']
      return play(botView('P4', 'A♠ 7♠', { currentTrick }), 2)
    }
    const opening = { ...faceDown, opensTrump: true }
    // P4 gives its ace only if the partner opened the trump and P3's card is visible. A second
    // face-down card, or a trump opened by P3 itself, makes it keep the ace.
    expect(playAfter(opening, { card: card('8♣') })).toBe('A-spades')
    expect(playAfter(opening, faceDown)).toBe('7-spades')
    expect(playAfter({ card: card('8♣') }, opening)).toBe('7-spades')
  })
})

describe('standard and elite bots do not throw tricks away', () => {
  const P4_LACKS_CLUBS = [trick('P1', 'K♣ Q♣ 10♣ 7♦')]
  // These tricks contain seven hearts. The eighth, J♥, is in the hand of P1 in the case that uses
  // them, so leading it would draw no trumps.
  const ALL_OTHER_HEARTS = [trick('P1', '9♥ 8♥ 10♥ K♥'), trick('P1', 'A♥ Q♥ 7♥ 7♦')]
  // Built by hand, because `trick` makes face-up cards only. P1 cannot see the card of P4, and
  // learns just from `opensTrump` that an opponent has trumped its partner's J♣.
  const TRUMPED_BY_P4: BotView['currentTrick'] = {
    trickNumber: 1,
    leader: 'P2',
    playedCards: [
      { playerId: 'P2', card: card('8♣') },
      { playerId: 'P3', card: card('J♣') },
      { playerId: 'P4', card: null, closed: true, opensTrump: true },
    ],
  }
  const played = (plays: string, change: Partial<BotView> = {}) => ({ ...change, currentTrick: trick('P1', plays) })
  // Several cases turn on which cards are still out. A♣ can lose to 9♣, so P3 secures the trick
  // with its jack. After 10♣ and K♣ its 9♣ does as well, because the only higher club, the jack,
  // is in its own hand.
  it.each([
    ['an opponent may beat the partner', botView('P3', 'J♣ 7♣', played('A♣ 8♣')), 'J-clubs'],
    ['a lower card is as sure as the jack', botView('P3', 'J♣ 9♣ 7♣', played('10♣ K♣')), '9-clubs'],
    [
      'the next opponent may trump the jack',
      botView('P3', 'J♣ 7♣', played('A♣ 8♣', { completedTricks: P4_LACKS_CLUBS })),
      '7-clubs',
    ],
    ['a jack may beat their 9', botView('P2', '9♠ 7♠', played('K♠')), '7-spades'],
    ['the partner has trumped with the jack', botView('P4', '9♥ 7♥', played('A♠ J♥ K♠', HEARTS_REVEALED)), '7-hearts'],
    ['the lowest trump is enough', botView('P4', '9♥ 7♥ 8♦', played('A♠ 8♠ K♠', HEARTS_REVEALED)), '7-hearts'],
    ['an opponent has opened the trump', botView('P1', 'A♠ 7♠', { currentTrick: TRUMPED_BY_P4 }), '7-spades'],
    [
      'their hidden trump takes the trick',
      botView('P2', 'J♣ J♠ 8♣ 7♣ Q♣ 9♣', played('8♦', { trumpOwner: 'P2', closedTrumpCard: card('7♣') })),
      '7-clubs',
    ],
    [
      'nobody else has trumps',
      botView('P1', 'J♥ 8♠ 7♠', { ...HEARTS_REVEALED, completedTricks: ALL_OTHER_HEARTS }),
      '7-spades',
    ],
  ] as const)('if %s', (_name, view, id) => {
    expect([play(view, 2), play(view, 3)]).toEqual([id, id])
  })
})

describe('casual bots', () => {
  // In the last case P2, the partner of P4, is winning with 9♠. The bot throws 8♦ and keeps both
  // J♦ and its trump 7♥.
  it.each([
    ['lead their weakest card', botView('P2', 'K♠ 7♥ 7♣'), '7-hearts'],
    ['win with their strongest', botView('P2', '9♥ J♥ 7♥', { currentTrick: trick('P1', 'K♥') }), 'J-hearts'],
    ['throw an 8 before a 7', botView('P2', '7♦ 8♦ Q♣', { currentTrick: trick('P1', 'K♥') }), '8-diamonds'],
    [
      'leave the trick to a winning partner, and keep their trumps',
      botView('P4', '7♥ 8♦ J♦', { ...HEARTS_REVEALED, currentTrick: trick('P1', '7♠ 9♠ 8♠') }),
      '8-diamonds',
    ],
  ])('%s', (_name, view, id) => {
    expect(play(view, 1)).toBe(id)
  })
})

describe('elite bots', () => {
  const view = botView('P2', 'A♠ 7♠', { ...HEARTS_REVEALED, currentTrick: trick('P1', 'K♠') })
  const context = analyzeTrickContext(view)

  it('consider the cards that later players may hold', () => {
    expect(seatsStillToPlay(view)).toEqual(['P3', 'P4'])
    const lookaheadScores = view.hand.map((held) => scoreCardLookahead(held, view.hand, context, view))
    expect(lookaheadScores[0]).toBeCloseTo(-17.05, 9)
    expect(lookaheadScores[1]).toBeCloseTo(-9.9, 9)
    // The ace is played although its lookahead score of -17.05 is lower than the -9.9 of the 7♠.
    // The lookahead is thus only one part of an elite bot's choice.
    expect(play(view, 3)).toBe('A-spades')
    // `trumpSuit` stays set in this view, so the score of 0 depends on `trumpRevealed` alone.
    const hiddenTrumpView = { ...view, trumpRevealed: false }
    expect(
      scoreCardLookahead(card('A♠'), hiddenTrumpView.hand, analyzeTrickContext(hiddenTrumpView), hiddenTrumpView),
    ).toBe(0)
  })

  it('do not expect cards that were played or are in their own hand, nor suits that a player is known to lack', () => {
    // P3 discarded a club on spades, so its only winning cards are trumps; the J and 9 of hearts have been played.
    const laterView = botView('P2', 'A♥ 7♠', {
      ...HEARTS_REVEALED,
      completedTricks: [trick('P1', 'J♥ 9♥ 8♥ 7♥'), trick('P1', 'J♠ 8♠ 7♣ 9♠')],
      currentTrick: trick('P1', 'K♠'),
    })
    const trickContext = analyzeTrickContext(laterView)
    const result = predictSeatResponse('P3', 'spades', card('K♠'), 'hearts', true, trickContext, laterView.hand)
    // Four hearts are played and A♥ is in the hand of P2. That leaves 10♥, K♥ and Q♥, of which the
    // 10 is the strongest.
    expect(result).toEqual({ card: card('10♥'), canBeat: true })
  })

  it('identify cards by rank and suit, because the game server uses its own ids', () => {
    const playedCards = cards('K♠ J♠').map(
      (played, i) =>
        ({
          playerId: i === 0 ? 'P1' : 'P2',
          card: { ...played, id: `c${i}` },
        }) as const,
    )
    const online = botView('P3', 'A♠ 7♠', {
      ...HEARTS_REVEALED,
      currentTrick: { trickNumber: 1, leader: 'P1', playedCards },
    })
    const result = predictSeatResponse(
      'P4',
      'spades',
      card('K♠'),
      'hearts',
      true,
      analyzeTrickContext(online),
      online.hand,
    )
    expect(result.card).toEqual(card('9♠'))
  })
})

describe('rules of thumb of elite bots', () => {
  const OWNER = { trumpOwner: 'P2', closedTrumpCard: card('7♥') } as const
  // By default the final bid belongs to TeamA, so P2 defends. This change makes its own team the
  // bidder, and the same hand then leads J♥ instead of J♠.
  const asBidder = { ...HEARTS_REVEALED, finalBidTeam: 'TeamB' } as const
  const handOfP2 = (hand: string, change: Partial<BotView> = {}) => botView('P2', hand, change)
  const clubsLed = (plays: string) => ({ currentTrick: trick('P1', plays) })
  it.each([
    ['lead an unbeatable card', handOfP2('J♠ 7♠ 8♥ K♦'), 'J-spades'],
    ['count played cards', handOfP2('9♠ 7♠ 8♥ K♦', { completedTricks: [trick('P1', 'J♠ 8♠ K♠ Q♠')] }), '9-spades'],
    ['else lead the cheapest card of the longest suit', handOfP2('9♠ 7♥ 8♦ A♦ 10♦'), '8-diamonds'],
    ['draw trumps as the bidder', handOfP2('J♥ 7♥ J♠ 8♠', asBidder), 'J-hearts'],
    ['also with a cheap one', handOfP2('K♥ 7♥ J♠ 8♠', asBidder), '7-hearts'],
    ['but not as a defender', handOfP2('J♥ 7♥ J♠ 8♠', HEARTS_REVEALED), 'J-spades'],
    ['open their trump for a rich trick', handOfP2('7♥ J♥ 8♠ A♦', { ...OWNER, ...clubsLed('A♣') }), '7-hearts'],
    ['and keep it for a better one', handOfP2('7♥ J♥ 8♠ A♦', { ...OWNER, ...clubsLed('K♣') }), '8-spades'],
  ])('%s', (_name, view, id) => {
    expect(play(view, 3)).toBe(id)
  })
})

it('counts the points of finished tricks for the team that won them', () => {
  const view = botView('P2', 'A♠ 9♥ 7♦', {
    ...HEARTS_REVEALED,
    completedTricks: [trick('P1', 'J♠ 7♥ 9♠ 10♠'), trick('P2', 'K♣ J♣ 8♣ 7♣')],
  })
  // P2 wins the first trick with the trump 7♥, which brings its team 60 points. The second goes to
  // P3 with J♣ and adds nothing for TeamB. One of eight trumps is played, so 7 remain, including
  // the bot's own 9♥. A♠ is a master because J♠ and 9♠ are gone, while 9♥ can still lose to J♥.
  expect(analyzeTrickContext(view)).toMatchObject({
    nonBidderTeamPointsResolved: 60,
    nonBidderTeamRequirement: 145,
    trumpsRemaining: 7,
    amNonBidder: true,
    ownMasterIds: new Set(['A-spades']),
    knownVoids: { P2: new Set(['spades']) },
  })
})

it('always returns one of the legal actions', () => {
  const view = botView('P2', 'J♠ 9♠ A♠ 10♠', { currentBid: undefined })
  expect(chooseBotAction(view, [], 2, 'PLAY_CARD')).toBeNull()
  // No card is legal here, so whatever the strategy proposes, the result has to be the offered
  // pass. In the next check the hand also holds J♠, but only 9♠ may be returned.
  expect(chooseBotAction(view, [{ type: 'PASS' }], 2, 'PLAY_CARD')).toEqual({ type: 'PASS' })
  expect(chooseBotAction(view, [{ type: 'PLAY_CARD', cardId: '9-spades' }], 3, 'PLAY_CARD')).toEqual({
    type: 'PLAY_CARD',
    cardId: '9-spades',
  })
})

// Hearts are trumps. When spades are led, the choice is among 8♠, Q♠ and A♠, and the styles take
// the lowest, the highest and the middle one. The 9♥ is then out of reach even for the aggressive
// style, which picks it when no suit is led.
it.each([
  ['safe', undefined, '7♣'],
  ['aggressive', undefined, '9♥'],
  ['balanced', undefined, 'Q♠'],
  ['safe', 'spades', '8♠'],
  ['aggressive', 'spades', 'A♠'],
  ['balanced', 'spades', 'Q♠'],
] as const)('plays %s on %s', (style, ledSuit, choice) => {
  expect(chooseStyledCard(cards('9♥ 8♠ A♠ Q♠ K♣ 7♣'), ledSuit, 'hearts', style)).toEqual(card(choice))
})

it('delays bots by the pacing setting, and by the standard one if the setting is unknown', () => {
  const delaysMs = ['fast', 'standard', 'slow', 'hasty', undefined].map((mode) => pacedBotDelay('playCard', mode))
  const [fast, standard, slow, ...unknown] = delaysMs
  // Being sorted does not rule out equal delays, so the next check asks for three different
  // values. With a base of 2500 ms they are 1375, 2500 and 3000, and both unknown settings have to
  // coincide with 2500.
  expect([fast, standard, slow]).toEqual([fast, standard, slow].toSorted((a, b) => a - b))
  expect(new Set(delaysMs).size).toBe(3)
  expect(unknown).toEqual([standard, standard])
})
