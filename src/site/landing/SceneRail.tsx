/*
 * Draws one dot for each landing section, which scrolls there when clicked, and marks the one at
 * `activeIndex`.
 */
import { LANDING_SCENES, scrollToLandingScene } from './landingScenes'
import './SceneRail.css'

export function SceneRail({ activeIndex }: { activeIndex: number }) {
  // React would write a false `aria-current` out as "false", so `undefined` is used to drop the
  // attribute from the other dots.
  return (
    <nav className="land-rail" aria-label="Page sections">
      {LANDING_SCENES.map(({ id, label }, index) => (
        <button
          key={id}
          type="button"
          className={index === activeIndex ? 'scene-dot active' : 'scene-dot'}
          title={label}
          data-label={label}
          aria-label={`Jump to ${label}`}
          aria-current={index === activeIndex || undefined}
          data-testid={`landing-rail-dot-${id}`}
          onClick={() => scrollToLandingScene(index)}
        />
      ))}
    </nav>
  )
}
