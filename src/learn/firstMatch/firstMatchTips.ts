import type { TableActivity } from '../../table/play/tableActivity'

type FirstMatchTip = { readonly activity: TableActivity; readonly title: string; readonly body: string }

/** The tips in the order of a hand. Each is shown during the phase that it explains. */
export const FIRST_MATCH_TIPS: readonly FirstMatchTip[] = [
  {
    activity: 'bidding',
    title: 'Your first real match',
    body: 'Bid 60 to 100 on your four cards, then win the points. Weak cards? Pass. If Pass is grey, bid 60.',
  },
  {
    activity: 'playing',
    title: 'Play a legal card',
    body: 'On your turn, tap a card in your hand. If you hold the suit that was led, you must follow it.',
  },
  {
    activity: 'playing',
    title: 'Capture the point cards',
    body: 'Jacks are worth 30, 9s 20 and Aces 11. Winning them defends the bid, and whoever wins a trick leads the next.',
  },
]
