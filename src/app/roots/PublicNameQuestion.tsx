import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { canAskForName } from '../../accounts/publicName/useIsNameQuestionDue'
import { useNameQuestion } from '../../accounts/publicName/useNameQuestion'
import { authStore } from '../../accounts/session/authStore'
import { publicNameOf } from '../../accounts/session/authUser'
import { useLastPrivateRoom } from '../../online/room/privateRoomSession'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { currentProduct } from '../../shell/product/product'
import { useIsCalmPage } from './useIsCalmPage'

const DIALOG = lazyComponent(() => import('../../accounts/publicName/PublicNameDialog').then((m) => m.PublicNameDialog))

/**
 * Asks players without a chosen name for one. The question waits for a page where it interrupts nothing. If it is closed
 * without an answer, it returns on the next page.
 */
export function PublicNameQuestion() {
  const { pathname } = useLocation()
  const product = currentProduct()
  const user = useNameQuestion()
  const [closedFor, setClosedFor] = useState('')
  const [postponedOn, setPostponedOn] = useState('')
  if (postponedOn && postponedOn !== pathname) setPostponedOn('')
  // A sign-up on the first visit leads to the onboarding.
  const isCalmPage = useIsCalmPage(product) || pathname === product.routes.onboarding
  // The question would cover the way back to the player's table.
  const hasSeat = useLastPrivateRoom() !== null
  const canAsk = !hasSeat && !postponedOn && user?.id !== closedFor
  useEffect(() => canAskForName.write(canAsk), [canAsk])
  if (!user || !canAsk || !isCalmPage) return null
  const keepName = () => {
    setClosedFor(user.id)
    // If this request fails, the question returns on the next visit.
    void authStore.setAccountName(publicNameOf(user))
  }
  return <LazyExtra code={DIALOG} props={{ user, onKeep: keepName, onPostpone: () => setPostponedOn(pathname) }} />
}
