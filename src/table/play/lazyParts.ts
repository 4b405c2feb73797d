// Components that are needed rarely or late in a match: for the end of a hand, for disconnected players, and for the
// results of earlier matches against an opponent. They are loaded as one chunk.
export { HandContinuationVoteNotice } from '../notices/HandContinuationVoteNotice'
export { MatchEndOverlay } from '../notices/MatchEndOverlay'
export { Scorecard } from '../notices/Scorecard'
export { RivalryChip } from '../seats/RivalryChip'
export { SeatTakeoverBanner } from '../seats/SeatTakeoverBanner'
