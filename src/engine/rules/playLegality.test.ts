/*
 * Pins down which cards a seat may play, with one table each for validateCardPlay,
 * legalCardsForSeat and classifyPlay. Every table rests on a base input at the top of its block,
 * and a row overrides just the fields it is about, so it reads as a difference from that base. The
 * first table compares whole reason strings, so rewording a message in the validator makes it
 * fail.
 */
import { describe, expect, it } from 'vitest'
import { card, cards } from './cards.fixture'
import {
  type CardPlayInput,
  classifyPlay,
  type LegalCardsInput,
  legalCardsForSeat,
  validateCardPlay,
} from './playLegality'
import type { TrickPlay } from './trick'

/**
 * The two trumps differ in both mode and revealed because the validator reads them in different
 * places: the ban on trump leads looks at mode, the duty of a void follower to close its card
 * looks at revealed.
 */
const closedHearts = { owner: 'P1', suit: 'hearts', mode: 'HIDDEN', revealed: false } as const
const openHearts = { owner: 'P1', suit: 'hearts', mode: 'OPEN', revealed: true } as const

describe('validateCardPlay', () => {
  const hand = cards('9♥ 8♥ K♠')
  // Dealer P4 makes P1 the first asker. As P1 also owns the hidden hearts, leading 9♥ to trick 1
  // meets all five conditions of the ban on trump leads; changing any one of them lifts it.
  const leadInput: CardPlayInput = {
    playerId: 'P1',
    hand,
    card: card('9♥'),
    trump: closedHearts,
    isLeading: true,
    trickNumber: 1,
    dealer: 'P4',
    playClosed: false,
  }
  // The card is still 9♥ while the hand also holds K♠, so this input is a revoke until a row swaps
  // in K♠.
  const followInput: CardPlayInput = { ...leadInput, playerId: 'P2', isLeading: false, ledSuit: 'spades' }
  // The hand has no club, so P2 is void here and the result depends on playClosed and on whether
  // the trump is revealed.
  const toClubs: CardPlayInput = { ...followInput, ledSuit: 'clubs' }

  // In the row with dealer P1 the first asker is P2, which is why P1 may lead its hidden trump
  // even to trick 1.
  it.each<[string, CardPlayInput, boolean, string]>([
    ['a card of another hand', { ...leadInput, card: card('J♣') }, false, 'Card is not owned by player'],
    [
      'the first asker leads its hidden trump to trick 1',
      leadInput,
      false,
      'First leader who selected hidden trump cannot lead trump suit',
    ],
    ['the same lead to trick 2', { ...leadInput, trickNumber: 2 }, true, 'Legal lead'],
    ['the same lead under an open trump', { ...leadInput, trump: openHearts }, true, 'Legal lead'],
    ['the same lead by an owner who did not open', { ...leadInput, dealer: 'P1' }, true, 'Legal lead'],
    ['a face-down lead', { ...leadInput, card: card('K♠'), playClosed: true }, false, 'Leader cannot close a card'],
    ['no led suit', { ...followInput, ledSuit: undefined }, false, 'ledSuit required for non-leader play'],
    ['another suit than the one led', followInput, false, 'Player must follow led suit'],
    ['following face up', { ...followInput, card: card('K♠') }, true, 'Legal play'],
    [
      'following face down',
      { ...followInput, card: card('K♠'), playClosed: true },
      false,
      'Player with led suit cannot close card',
    ],
    [
      'void, face up, under a hidden trump',
      toClubs,
      false,
      'Player without led suit must close card while trump is hidden',
    ],
    ['void, face down', { ...toClubs, playClosed: true }, true, 'Legal play'],
    ['void, face up, under an open trump', { ...toClubs, trump: openHearts }, true, 'Legal play'],
    ['void, face down, under an open trump', { ...toClubs, trump: openHearts, playClosed: true }, true, 'Legal play'],
  ])('%s', (_name, input, isLegal, reason) => {
    expect(validateCardPlay(input)).toEqual({ legal: isLegal, reason })
  })
})

describe('legalCardsForSeat', () => {
  // One finished trick switches off the ban on opening with trumps, so rows that need the ban set
  // tricksDone to 0.
  const owner: Omit<LegalCardsInput, 'hand'> = {
    player: 'P1',
    trick: [],
    trumpCard: card('7♥'),
    trumpRevealed: false,
    trumpOwner: 'P1',
    tricksDone: 1,
    dealer: 'P4',
  }
  // One card is enough, because the led suit is read from the first card of the trick.
  const led = (text: string): TrickPlay[] => [{ card: card(text), player: 'P4', closed: false }]

  // Two steps narrow the hand. With 7♥ J♥ 9♥ and no finished trick, the locked 7♥ is dropped
  // first, then the lead ban removes J♥ and 9♥ too. Nothing is left, so the result falls back to
  // the candidates J♥ 9♥, not to the whole hand.
  it.each<[string, string, Partial<LegalCardsInput>, string]>([
    ['the locked card is never led', '7♥ J♥ 8♠', {}, 'J♥ 8♠'],
    ['the first trick opens with another suit', '7♥ J♥ 8♠', { tricksDone: 0 }, '8♠'],
    ['unless there is no other suit', '7♥ J♥ 9♥', { tricksDone: 0 }, 'J♥ 9♥'],
    ['the locked card answers a suit that the owner lacks', '7♥ J♥ 8♠', { trick: led('A♣') }, '7♥ J♥ 8♠'],
    ['but not a suit that it holds', '7♥ 8♠', { trick: led('A♠') }, '8♠'],
    ['nor a trump lead', '7♥ 8♠', { trick: led('A♥') }, '8♠'],
    ['as a last card it is led', '7♥', { tricksDone: 7 }, '7♥'],
    ['as a last card it follows trumps', '7♥', { tricksDone: 7, trick: led('A♥') }, '7♥'],
    ['a revealed trump card is a card like any other', '7♥ J♥ 8♠', { trumpRevealed: true }, '7♥ J♥ 8♠'],
    ['a void seat may close anything', '7♥ 8♠', { player: 'P2', trick: led('A♣') }, '7♥ 8♠'],
  ])('%s', (_name, hand, change, legalIds) => {
    // The change is spread last so that it overrides the defaults. The comparison includes the
    // order, which stays that of the hand.
    expect(legalCardsForSeat({ ...owner, hand: cards(hand), ...change })).toEqual(cards(legalIds))
  })
})

describe('classifyPlay', () => {
  // No hand is passed here: the last two flags state what it holds, so a row that changes the card
  // or led suit must set them to match.
  const lockedInput = {
    playerId: 'P1',
    cardId: '7-hearts',
    cardSuit: 'hearts',
    ledSuit: 'clubs',
    trumpRevealed: false,
    trumpSuit: 'hearts',
    trumpOwnerId: 'P1',
    lockedTrumpCardId: '7-hearts',
    playerHasLedSuit: false,
    ownerHasNonTrumpCardAvailable: true,
  } as const

  // The locked card is recognised by its id, not its suit: on a club lead 7-hearts reveals the
  // trump, while J-hearts goes face down.
  it.each([
    ['a lead lies open', { ...lockedInput, ledSuit: null }, 'open'],
    ['a revealed trump opens every card', { ...lockedInput, trumpRevealed: true }, 'open'],
    ['the locked card opens the trump on a foreign suit', lockedInput, 'revealLockedTrump'],
    ['not while the owner can follow', { ...lockedInput, playerHasLedSuit: true }, 'illegal'],
    ['not on a trump lead while another suit is left', { ...lockedInput, ledSuit: 'hearts' }, 'illegal'],
    [
      'on a trump lead when nothing else is left',
      { ...lockedInput, ledSuit: 'hearts', ownerHasNonTrumpCardAvailable: false },
      'revealLockedTrump',
    ],
    ['any other card of a void seat goes face down', { ...lockedInput, cardId: 'J-hearts' }, 'closed'],
    ['a follower lies open', { ...lockedInput, cardId: '8-clubs', cardSuit: 'clubs', playerHasLedSuit: true }, 'open'],
    [
      'a revoke is refused',
      { ...lockedInput, cardId: '8-spades', cardSuit: 'spades', playerHasLedSuit: true },
      'illegal',
    ],
  ] as const)('%s', (_name, input, kind) => {
    // Only the kind is compared, so the reason carried by an illegal result is not checked here.
    expect(classifyPlay(input).kind).toBe(kind)
  })
})
