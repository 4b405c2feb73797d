// What happens at a live table long after it is there, in one piece.
export { noteGuestAbandon } from '../../economy/rewards/guestAbandon'
export { Rematch } from '../rematch/Rematch'
export { VoiceDialog } from '../voice/VoiceDialog'
export { LeaveMatchConfirm } from './LeaveMatchConfirm'
