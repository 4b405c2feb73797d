import { useLocation } from 'react-router'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { useStore } from '../../shell/hooks/store'
import { isAtOrBelow } from '../../shell/product/isAtOrBelow'
import { currentProduct } from '../../shell/product/product'
import { type AccountNotice, accountNotice } from './accountNotice'
import { useAuth } from './useAuth'
import './AccountNoticeBar.css'

const textOf = (notice: AccountNotice) =>
  notice.kind === 'signed-out' ? 'You have been signed out. Sign in again to see your coins and progress.' : notice.text

/**
 * A message about the player's account, for example after the session has expired. It is hidden during a match and on
 * the sign-in page, which has its own messages.
 */
export function AccountNoticeBar() {
  const notice = useStore(accountNotice)
  const { status } = useAuth()
  const { pathname } = useLocation()
  const { signIn, play } = currentProduct().routes
  if (!notice || status === 'authenticated' || isAtOrBelow(pathname, [signIn, play])) return null
  return (
    <div className="v-toast account-notice" role="alert" data-testid="account-notice" data-kind={notice.kind}>
      <p>{textOf(notice)}</p>
      <ButtonLink
        to={signIn}
        tone="gold"
        size="small"
        onClick={accountNotice.dismiss}
        data-testid="account-notice-signin"
      >
        Sign in
      </ButtonLink>
      <Button size="small" aria-label="Dismiss" onClick={accountNotice.dismiss} data-testid="account-notice-dismiss">
        Not now
      </Button>
    </div>
  )
}
