/*
 * Shows the screenshots one at a time, changing by timer, arrow or dot. `useSlideRotation` owns
 * the current index; the buttons call its `step` and `show`, and the pictures, the caption and the
 * dots all follow that index. Every `SlidePicture` stays mounted and is told whether it is shown
 * and whether it should load yet. Pointer and focus pause the timer through one shared flag.
 */
import { useRef, useState } from 'react'
import { useIsNearViewport } from '../../../shell/hooks/useIsNearViewport'
import { Scene } from '../scenes/Scene'
import { HERO_SLIDE_INTERVAL_MS, HERO_SLIDES } from './heroSlides'
import { SlidePicture } from './SlidePicture'
import { useSlideRotation } from './useSlideRotation'
import './HeroSlideshow.css'

/** Slideshow with screenshots of the game. */
export function HeroSlideshow() {
  const [isPaused, setPaused] = useState(false)
  // `index` is used directly to look up a slide, so it must stay between 0 and
  // `HERO_SLIDES.length` - 1. Steps wrap around: back from 0 leads to 6.
  const { index, show, step } = useSlideRotation(HERO_SLIDES.length, HERO_SLIDE_INTERVAL_MS, isPaused)
  const frame = useRef<HTMLDivElement>(null)
  // Pictures wait until the frame is near the viewport. Then the current and the following one are
  // wanted, so that the next is ready before its turn; at slide 6 the remainder (6 + 1) % 7
  // selects slide 0.
  const isNear = useIsNearViewport(frame)
  const { title, sub } = HERO_SLIDES[index]
  // React's focus and blur events bubble, so these also run for the buttons inside the frame. When
  // focus moves from one button to another, blur resumes and focus pauses right after, which
  // leaves the slideshow paused.
  const pause = () => setPaused(true)
  const resume = () => setPaused(false)

  // The keys of the caption contain the index, so React creates new elements for each slide
  // instead of changing the text of the old ones. The live region around them stays in place, as
  // it must for screen readers to announce the change.
  return (
    <Scene
      id="preview"
      eyebrow="The real product · captured live"
      title="A peek at the table"
      lead="Seven production screenshots, cross-fading every four seconds."
      testId="landing-hero-slideshow"
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the handlers only pause the rotation */}
      <div
        ref={frame}
        className="slideshow"
        data-testid="hero-slideshow-frame"
        onPointerEnter={pause}
        onPointerLeave={resume}
        onFocus={pause}
        onBlur={resume}
      >
        {HERO_SLIDES.map((slide, slideIndex) => (
          <SlidePicture
            key={slide.src}
            slide={slide}
            isShown={slideIndex === index}
            isWanted={isNear && (slideIndex === index || slideIndex === (index + 1) % HERO_SLIDES.length)}
            testId={`hero-slide-${slideIndex}`}
          />
        ))}
        <div className="slideshow-caption" aria-live="polite" data-testid="hero-slideshow-caption">
          <h3 className="v-heading" key={`${index}-title`}>
            {title}
          </h3>
          <p key={`${index}-sub`}>{sub}</p>
        </div>
        <button
          type="button"
          className="slideshow-arrow is-previous"
          aria-label="Previous slide"
          data-testid="hero-slideshow-prev"
          onClick={() => step(-1)}
        >
          ‹
        </button>
        <button
          type="button"
          className="slideshow-arrow is-next"
          aria-label="Next slide"
          data-testid="hero-slideshow-next"
          onClick={() => step(1)}
        >
          ›
        </button>
        <div className="slideshow-dots" role="tablist" aria-label="Slide selector">
          {HERO_SLIDES.map((slide, place) => (
            <button
              key={slide.src}
              type="button"
              role="tab"
              aria-label={`Slide ${place + 1}: ${slide.title}`}
              aria-selected={place === index}
              className={place === index ? 'is-active' : undefined}
              data-testid={`hero-slideshow-dot-${place}`}
              onClick={() => show(place)}
            />
          ))}
        </div>
      </div>
    </Scene>
  )
}
