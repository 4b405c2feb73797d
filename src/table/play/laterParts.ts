// What a table shows at the end of a hand, of those who are away and of earlier matches, in one piece.
export { HandContinuationVoteNotice } from '../notices/HandContinuationVoteNotice'
export { MatchEndOverlay } from '../notices/MatchEndOverlay'
export { Scorecard } from '../notices/Scorecard'
export { RivalryChip } from '../seats/RivalryChip'
export { SeatTakeoverBanner } from '../seats/SeatTakeoverBanner'
