import { useState } from 'react'
import type { HeroSlide } from './heroSlides'

type SlidePictureProps = { slide: HeroSlide; isShown: boolean; isWanted: boolean; testId: string }

/**
 * Hidden until needed, because browsers do not load hidden images with `loading="lazy"`. After that, the image stays
 * loaded.
 */
export function SlidePicture({ slide, isShown, isWanted, testId }: SlidePictureProps) {
  const [isLoaded, setLoaded] = useState(isWanted)
  if (isWanted && !isLoaded) setLoaded(true)
  return (
    <picture hidden={!isLoaded}>
      <source media="(max-width: 999px)" type="image/webp" srcSet={slide.phoneSrcSet} sizes="min(94vw, 130vh)" />
      <img
        // `loading` must come before `src`: the browser starts loading as soon as `src` is set.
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
