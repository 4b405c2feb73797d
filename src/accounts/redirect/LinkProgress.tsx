import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import { Button } from '../../shell/controls/Button'
import { Notice } from '../../shell/controls/Notice'
import { useTestId } from '../../shell/product/testIds'
import { scrollFormIntoView } from '../signin/scrollFormIntoView'
import { retryEmailLink } from './emailLink'

/** Shown on the sign-in page while the backend has not responded to an e-mail link, and if it cannot be reached. */
export function LinkProgress({ isUnreachable }: { isUnreachable: boolean }) {
  const id = useTestId()
  useRetryOnReconnect(isUnreachable, retryEmailLink)
  if (!isUnreachable)
    return (
      <div ref={scrollFormIntoView} className="v-notice" role="status" data-testid={id('signin-link-opening')}>
        <span>Still opening your link. The connection is slow…</span>
      </div>
    )
  return (
    <Notice
      ref={scrollFormIntoView}
      tone="danger"
      data-testid={id('signin-link-unreachable')}
      action={
        <Button size="small" data-testid={id('signin-link-retry')} onClick={retryEmailLink}>
          Try again
        </Button>
      }
    >
      Connection problem. Stay on this page: your link still works here.
    </Notice>
  )
}
