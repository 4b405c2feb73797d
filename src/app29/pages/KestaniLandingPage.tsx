/*
 * Assembles the landing page from scenes that live in their own modules, and attaches the
 * page-wide behaviour: music, scrolling, scene heights and the document title. The scenes take no
 * props, so their order in the markup is the order in which visitors read them.
 */
import { useRef } from 'react'
import { useDocumentTitle } from '../../shell/hooks/useDocumentTitle'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { PRODUCTS } from '../../shell/product/product'
import { ReadingProgress } from '../../site/landing/ReadingProgress'
import { useSceneHeights } from '../../site/landing/sceneHeights'
import { useScrollingPage } from '../../site/landing/useScrollingPage'
import { FinalScene, LandingFooter } from '../landing/KestaniEnding'
import { KestaniHero } from '../landing/KestaniHero'
import { LandingNav } from '../landing/LandingNav'
import { FriendsScene, HowScene, ModesScene, TiersScene, WhyScene } from '../landing/scenes'
import './KestaniLandingPage.css'

/** The Kestani 29 page for new visitors. */
export function KestaniLandingPage() {
  useMusicTrack('main_theme_loop')
  useScrollingPage()
  // Still null during the first render; React sets it when main is mounted. It covers the hero and
  // the scenes, but not the navigation, the lamp or the footer.
  const scenes = useRef<HTMLElement>(null)
  useSceneHeights(scenes)
  useDocumentTitle(`Kestani 29 — ${PRODUCTS.kestani29.tagline} · Orvelle Games`)
  return (
    <div className="land-page k29-land-page t-premium-shell" data-testid="kestani29-landing-page">
      <div className="k29-land-lamp" aria-hidden="true" />
      <ReadingProgress />
      <LandingNav />
      <main ref={scenes}>
        <KestaniHero />
        <HowScene />
        <ModesScene />
        <TiersScene />
        <WhyScene />
        <FriendsScene />
        <FinalScene />
      </main>
      <LandingFooter />
    </div>
  )
}
