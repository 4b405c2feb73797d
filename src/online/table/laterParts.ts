// What happens at a live table long after it is there, in one piece.
export { applyPrivateTableAbandonPenalty } from '../../economy/rewards/abandonPenalty'
export { Rematch } from '../rematch/Rematch'
export { VoiceDialog } from '../voice/VoiceDialog'
export { LeaveMatchConfirm } from './LeaveMatchConfirm'
