import { useState } from 'react'
import type { HeroSlide } from './heroSlides'

type SlidePictureProps = { slide: HeroSlide; isShown: boolean; isWanted: boolean; testId: string }

/** Once wanted, it stays. Until then it is hidden, and a browser loads no hidden picture that is marked as lazy. */
export function SlidePicture({ slide, isShown, isWanted, testId }: SlidePictureProps) {
  const [isLoaded, setLoaded] = useState(isWanted)
  if (isWanted && !isLoaded) setLoaded(true)
  return (
    <picture hidden={!isLoaded}>
      <source media="(max-width: 999px)" type="image/webp" srcSet={slide.phoneSrcSet} sizes="min(94vw, 130vh)" />
      <img
        // Before its address, which begins to load at once where it comes first.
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
