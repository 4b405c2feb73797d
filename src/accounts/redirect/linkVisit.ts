export { NewPasswordForm } from '../signin/NewPasswordForm'
export { AccountSwitchDialog } from './AccountSwitchDialog'
export { LinkProgress } from './LinkProgress'
export { openSignInLink } from './openSignInLink'
