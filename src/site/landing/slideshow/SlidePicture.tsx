import { useState } from 'react'
import type { HeroSlide } from './heroSlides'

type SlidePictureProps = { slide: HeroSlide; isShown: boolean; isWanted: boolean; testId: string }

/**
 * Picture of a slide, which is loaded once `isWanted` is true. Until then it is hidden, because browsers do not load
 * hidden images that have `loading="lazy"`.
 */
export function SlidePicture({ slide, isShown, isWanted, testId }: SlidePictureProps) {
  const [isLoaded, setLoaded] = useState(isWanted)
  if (isWanted && !isLoaded) setLoaded(true)
  return (
    <picture hidden={!isLoaded}>
      <source media="(max-width: 999px)" type="image/webp" srcSet={slide.phoneSrcSet} sizes="min(94vw, 130vh)" />
      <img
        // `loading` must be set before `src`, because the browser starts loading as soon as it knows `src`.
        loading="lazy"
        src={slide.src}
        alt={slide.title}
        width={1280}
        height={720}
        fetchPriority="low"
        decoding="async"
        className={isShown ? 'is-active' : undefined}
        aria-hidden={!isShown || undefined}
        data-testid={testId}
      />
    </picture>
  )
}
