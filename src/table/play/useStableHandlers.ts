/*
 * Gives the table a handlers object that keeps its identity across renders. A ref holds the newest
 * handlers, and each wrapper reads it when it is called, not when it is created. The object is
 * rebuilt only when one of two optional handlers appears or disappears.
 */
import { useMemo, useRef } from 'react'
import type { TableHandlers } from '../../engine/view/tableView'

/**
 * Returns functions that stay the same and call the latest handlers. Pages create new handlers with every change, and
 * each new function would render the whole table again.
 */
export function useStableHandlers(on: TableHandlers) {
  const latest = useRef(on)
  // Assigned in every render, so the wrappers reach the new handlers although the memo does not
  // depend on `on`.
  latest.current = on
  // These two keys are left out if the page has no such handler, so a component can still tell
  // from the missing key that the action is not offered.
  const canTapSeat = on.onTapSeat !== undefined
  const canReclaim = on.onLocalSeatReclaim !== undefined
  return useMemo(
    () =>
      ({
        onSelectBidValue: (value) => latest.current.onSelectBidValue(value),
        onSelectTrumpCard: (card) => latest.current.onSelectTrumpCard(card),
        onConfirmBid: () => latest.current.onConfirmBid(),
        onPassBid: () => latest.current.onPassBid(),
        onCallHighAsk: (value) => latest.current.onCallHighAsk(value),
        onCounterHighAsk: (value) => latest.current.onCounterHighAsk(value),
        onChooseOpenClosed: (choice) => latest.current.onChooseOpenClosed(choice),
        onPlayCard: (card) => latest.current.onPlayCard(card),
        onSkipTrickPause: () => latest.current.onSkipTrickPause(),
        onSkipScorecard: () => latest.current.onSkipScorecard(),
        onExitToLobby: () => latest.current.onExitToLobby(),
        // This wrapper exists even if the page passes no handler; calling it then does nothing.
        onOpenSettings: () => latest.current.onOpenSettings?.(),
        onTapEmote: () => latest.current.onTapEmote(),
        onOpenChat: () => latest.current.onOpenChat?.(),
        onToggleMute: () => latest.current.onToggleMute(),
        onSelectReaction: (glyph) => latest.current.onSelectReaction(glyph),
        onContinuationVoteContinue: () => latest.current.onContinuationVoteContinue?.(),
        onContinuationVoteStop: () => latest.current.onContinuationVoteStop?.(),
        ...(canTapSeat && { onTapSeat: (seat) => latest.current.onTapSeat?.(seat) }),
        ...(canReclaim && { onLocalSeatReclaim: () => latest.current.onLocalSeatReclaim?.() }),
      }) satisfies TableHandlers,
    [canTapSeat, canReclaim],
  )
}
