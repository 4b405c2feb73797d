import { useLocation } from 'react-router'
import { LevelUpMoment } from '../../economy/levelUp/LevelUpMoment'
import { MissedNews } from '../../online/missedMatch/MissedNews'
import { PRODUCTS } from '../../shell/product/product'

const { home, play, signIn, phoneSignIn, guestPlay, onboarding, tutorial, ...calm } = PRODUCTS.velmora304.routes
const CALM_PAGES: readonly string[] = Object.values(calm)

/** Shows unseen results of matches, such as a new level, on the next page where they do not interrupt the player. */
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
