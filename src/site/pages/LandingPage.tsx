/*
 * Puts the landing page together: reading progress, header, ticker, the scenes in reading order
 * and a rail. One scene index goes to the header, the drawer and the rail, so that they agree on
 * the current scene. The open state of the drawer lives here because the header toggles it and the
 * drawer asks for its own closing.
 */
import { useCallback, useRef, useState } from 'react'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { LandingDrawer } from '../landing/LandingDrawer'
import { LandingHeader } from '../landing/LandingHeader'
import { ReadingProgress } from '../landing/ReadingProgress'
import { SceneRail } from '../landing/SceneRail'
import { useSceneHeights } from '../landing/sceneHeights'
import { EventsScene } from '../landing/scenes/EventsScene'
import { FinalScene } from '../landing/scenes/FinalScene'
import { FriendsScene } from '../landing/scenes/FriendsScene'
import { GetAppScene } from '../landing/scenes/GetAppScene'
import { HeroScene } from '../landing/scenes/HeroScene'
import { HowScene } from '../landing/scenes/HowScene'
import { ModesScene } from '../landing/scenes/ModesScene'
import { ProgressionScene } from '../landing/scenes/ProgressionScene'
import { TournamentsScene } from '../landing/scenes/TournamentsScene'
import { WhyScene } from '../landing/scenes/WhyScene'
import { HeroSlideshow } from '../landing/slideshow/HeroSlideshow'
import { LobbyTicker } from '../landing/ticker/LobbyTicker'
import { useCurrentScene } from '../landing/useCurrentScene'
import { useScrollingPage } from '../landing/useScrollingPage'
import './LandingPage.css'

/** The page for new visitors. It scrolls, while all other pages fit on one screen. */
export function LandingPage() {
  useMusicTrack('main_theme_loop')
  useScrollingPage()
  // Null during the first render. React sets it to the main element before effects run, so a hook
  // that gets this ref has to read it in an effect, not while rendering.
  const scenes = useRef<HTMLElement>(null)
  useSceneHeights(scenes)
  const activeIndex = useCurrentScene()
  // The drawer is mounted only while this is true, so it starts afresh at each opening.
  const [isDrawerOpen, setDrawerOpen] = useState(false)
  // Keeps one identity over all renders, so a new scene index does not hand the drawer a new
  // onClose. The empty dependency list is enough because the setter is stable and the value is
  // fixed.
  const closeDrawer = useCallback(() => setDrawerOpen(false), [])

  return (
    <div className="land-page t-premium-shell" data-testid="landing-page">
      <ReadingProgress />
      <LandingHeader
        activeIndex={activeIndex}
        isDrawerOpen={isDrawerOpen}
        onToggleDrawer={() => setDrawerOpen(!isDrawerOpen)}
      />
      <LobbyTicker />
      {isDrawerOpen && <LandingDrawer activeIndex={activeIndex} onClose={closeDrawer} />}
      <main className="land-scenes" ref={scenes}>
        <HeroScene />
        <HeroSlideshow />
        <GetAppScene />
        <HowScene />
        <ModesScene />
        <FriendsScene />
        <TournamentsScene />
        <EventsScene />
        <ProgressionScene />
        <WhyScene />
        <FinalScene />
      </main>
      <SceneRail activeIndex={activeIndex} />
    </div>
  )
}
