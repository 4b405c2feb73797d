import { NOOP_TABLE_HANDLERS, type TableHandlers } from '../../engine/view/tableView'

/** Callbacks for taps at the table of Kestani 29. */
export interface KestaniPageHandlers {
  readonly onSelectBidValue: (value: number) => void
  /** Called to place a bid. The value -1 stands for the value that is selected in the bid panel. */
  readonly onPlaceBid: (value: number) => void
  readonly onPassBid: () => void
  readonly onSelectTrumpCard: (cardId: string) => void
  readonly onChooseOpenClosed: (choice: 'OPEN' | 'CLOSED') => void
  readonly onPlayCard: (cardId: string) => void
  readonly onSkipTrickPause: () => void
  readonly onSkipScorecard: () => void
  readonly onExitToLobby: () => void
}

export function buildKestaniTableHandlers({ onPlaceBid, ...page }: KestaniPageHandlers): TableHandlers {
  return {
    ...NOOP_TABLE_HANDLERS,
    ...page,
    onSelectTrumpCard: (card) => page.onSelectTrumpCard(card.id),
    onConfirmBid: () => onPlaceBid(-1),
    onPlayCard: (card) => page.onPlayCard(card.id),
  }
}
