import { useLocation } from 'react-router'
import { LevelUpMoment } from '../../economy/levelUp/LevelUpMoment'
import { PRODUCTS } from '../../shell/product/product'

const { home, play, privateTable, signIn, phoneSignIn, guestPlay, onboarding, tutorial, ...calm } =
  PRODUCTS.velmora304.routes
const CALM_PAGES: readonly string[] = Object.values(calm)

/** A new level waits for a page on which the player is not in the middle of something. */
export function LevelUpOnPages() {
  return CALM_PAGES.includes(useLocation().pathname) && <LevelUpMoment />
}
