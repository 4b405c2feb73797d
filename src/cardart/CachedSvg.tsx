import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from './cardBox'
import { convertToImage, imageUrlOf } from './cardImages'

/** Attributes of the image. `decoding: 'sync'` prevents a new card from being blank for a few frames. */
const IMAGE_ATTRIBUTES = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT, decoding: 'sync' }

/**
 * Renders a drawing that many cards share. The first card renders the SVG shapes, which are then converted to an image
 * in the background. Cards that are added later show this image, which is faster.
 */
export function CachedSvg({ name, children }: { name: string; children: ReactNode }) {
  const shapes = useRef<SVGGElement>(null)
  const picture = useMemo(() => imageUrlOf(name), [name])
  useEffect(() => {
    if (shapes.current) convertToImage(name, shapes.current)
  }, [name])
  // The key makes React create new elements when `name` changes. The elements of the previous drawing may still be
  // needed to convert it to an image.
  if (!picture)
    return (
      <g key={name} ref={shapes}>
        {children}
      </g>
    )
  return <image href={picture} {...IMAGE_ATTRIBUTES} />
}
