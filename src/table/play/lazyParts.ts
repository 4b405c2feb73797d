// Components that are needed late in a match or rarely: the end of a hand, disconnected players and their statistics.
// They are loaded as one chunk.
export { HandContinuationVoteNotice } from '../notices/HandContinuationVoteNotice'
export { MatchEndOverlay } from '../notices/MatchEndOverlay'
export { Scorecard } from '../notices/Scorecard'
export { RivalryChip } from '../seats/RivalryChip'
export { SeatTakeoverBanner } from '../seats/SeatTakeoverBanner'
