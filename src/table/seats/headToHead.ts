/** The results of the local player against one opponent in the last 30 days. */
export type HeadToHeadState =
  | { readonly kind: 'idle' | 'loading' | 'empty' | 'unauth' }
  | { readonly kind: 'ready'; readonly myWins: number; readonly opponentWins: number; readonly total: number }
