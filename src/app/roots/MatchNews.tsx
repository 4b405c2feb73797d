import { useLocation } from 'react-router'
import { LevelUpMoment } from '../../economy/levelUp/LevelUpMoment'
import { MissedNews } from '../../online/missedMatch/MissedNews'
import { PRODUCTS } from '../../shell/product/product'

const { home, play, signIn, phoneSignIn, guestPlay, onboarding, tutorial, ...calm } = PRODUCTS.velmora304.routes
const CALM_PAGES: readonly string[] = Object.values(calm)

/** What matches have brought and nobody has seen yet. It waits for a page on which the player has nothing else to do. */
export function MatchNews() {
  const { pathname, search } = useLocation()
  const isOnTheWay = new URLSearchParams(search).has('join')
  if (!CALM_PAGES.includes(pathname) || isOnTheWay) return null
  return (
    <>
      <MissedNews />
      <LevelUpMoment />
    </>
  )
}
