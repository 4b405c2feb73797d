// What a table shows when a hand comes to its end, in one piece.
export { HandContinuationVoteNotice } from '../notices/HandContinuationVoteNotice'
export { MatchEndOverlay } from '../notices/MatchEndOverlay'
export { Scorecard } from '../notices/Scorecard'
