// Components that are needed long after the table has loaded, in one chunk.
export { reportGuestAbandon } from '../../economy/rewards/reportGuestAbandon'
export { Rematch } from '../rematch/Rematch'
export { VoiceDialog } from '../voice/VoiceDialog'
export { LeaveMatchConfirm } from './LeaveMatchConfirm'
