import { useLocation } from 'react-router'
import { memberId, useWhoPlays } from '../../accounts/session/whoPlays'
import { LevelUpMoment } from '../../economy/levelUp/LevelUpMoment'
import { LateExtra, lateCode } from '../../shell/controls/LatePart'
import { PRODUCTS } from '../../shell/product/product'

const MISSED_MATCHES = lateCode(() => import('../../online/missedMatch/MissedMatches').then((m) => m.MissedMatches))

const { home, play, signIn, phoneSignIn, guestPlay, onboarding, tutorial, ...calm } = PRODUCTS.velmora304.routes
const CALM_PAGES: readonly string[] = Object.values(calm)

/** What matches have brought and nobody has seen yet. It waits for a page on which the player has nothing else to do. */
export function MatchNews() {
  const { pathname, search } = useLocation()
  const userId = memberId(useWhoPlays())
  const isOnTheWay = new URLSearchParams(search).has('join')
  if (!CALM_PAGES.includes(pathname) || isOnTheWay) return null
  return (
    <>
      {userId && <LateExtra code={MISSED_MATCHES} props={{ userId }} />}
      <LevelUpMoment />
    </>
  )
}
