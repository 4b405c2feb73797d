import { biddingWindowOf } from '../match/biddingRights'
import type { LOCAL_PHASE } from '../match/localMatch'
import type { TableHandlers } from './tableView'

/** Callbacks for the human player's taps in a match on the device. */
export interface LocalMatchCallbacks {
  readonly onPickFourCardBid?: (value: number) => void
  readonly onPickHighAsk?: (value: number) => void
  readonly onLockTrumpCard?: (cardId: string) => void
  readonly onConfirmBidWithTrump?: () => void
  readonly onPass?: () => void
  readonly onPlayCard?: (cardId: string) => void
  readonly onChooseOpenClosed?: (choice: 'OPEN' | 'CLOSED') => void
  readonly onAdvanceScorecard?: () => void
}

/**
 * What the game page adds to `LocalMatchCallbacks`: the phase of the match, and handlers for exit, sound, reactions,
 * seats and votes.
 */
export interface LocalTablePage {
  readonly phase: LOCAL_PHASE
  readonly onExitToLobby: () => void
  readonly onTapEmote?: () => void
  readonly onToggleMute?: () => void
  readonly onSelectReaction?: (glyph: string) => void
  readonly onTapSeat?: TableHandlers['onTapSeat']
  readonly onContinuationVoteContinue?: () => void
  readonly onContinuationVoteStop?: () => void
}

export function buildLocalTableHandlers(callbacks: LocalMatchCallbacks, page: LocalTablePage): TableHandlers {
  const pickHighAsk = (value: number) => callbacks.onPickHighAsk?.(value)
  return {
    onSelectBidValue: (value) => {
      const askWindow = biddingWindowOf(page.phase)
      if (askWindow === 'OPENING' || askWindow === 'FIRST_PHASE') callbacks.onPickFourCardBid?.(value)
      else if (askWindow) pickHighAsk(value)
    },
    onSelectTrumpCard: (card) => callbacks.onLockTrumpCard?.(card.id),
    onConfirmBid: () => callbacks.onConfirmBidWithTrump?.(),
    onPassBid: () => callbacks.onPass?.(),
    onCallHighAsk: pickHighAsk,
    onCounterHighAsk: pickHighAsk,
    onChooseOpenClosed: (choice) => callbacks.onChooseOpenClosed?.(choice),
    onPlayCard: (card) => callbacks.onPlayCard?.(card.id),
    onSkipTrickPause: () => {},
    onSkipScorecard: () => callbacks.onAdvanceScorecard?.(),
    onExitToLobby: page.onExitToLobby,
    onTapEmote: () => page.onTapEmote?.(),
    onToggleMute: () => page.onToggleMute?.(),
    onSelectReaction: (glyph) => page.onSelectReaction?.(glyph),
    onContinuationVoteContinue: () => page.onContinuationVoteContinue?.(),
    onContinuationVoteStop: () => page.onContinuationVoteStop?.(),
    ...(page.onTapSeat && { onTapSeat: page.onTapSeat }),
  }
}
