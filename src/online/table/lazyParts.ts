// Code that is needed only some time after the table has loaded. Bundled in one chunk.
export { reportGuestAbandon } from '../../economy/rewards/reportGuestAbandon'
export { Rematch } from '../rematch/Rematch'
export { VoiceDialog } from '../voice/VoiceDialog'
export { LeaveMatchConfirm } from './LeaveMatchConfirm'
