export { AccountSwitchDialog } from './AccountSwitchDialog'
export { LinkProgress } from './LinkProgress'
export { openSignInLink } from './openSignInLink'
