export { AccountSwitchDialog } from './AccountSwitchDialog'
export { EmailLinkForm } from './EmailLinkForm'
export { LinkProgress } from './LinkProgress'
export { runPendingSignIn } from './runPendingSignIn'
