// Components for the end of a hand, for disconnected players and for their statistics, in one chunk.
export { HandContinuationVoteNotice } from '../notices/HandContinuationVoteNotice'
export { MatchEndOverlay } from '../notices/MatchEndOverlay'
export { Scorecard } from '../notices/Scorecard'
export { RivalryChip } from '../seats/RivalryChip'
export { SeatTakeoverBanner } from '../seats/SeatTakeoverBanner'
