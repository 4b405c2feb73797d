import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from './cardBox'
import { pictureOf, takePicture } from './cardPictures'

/** With asynchronous decoding, a new card would stay blank for a few frames. */
const PICTURE = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT, decoding: 'sync' }

/**
 * Renders a drawing that many cards share. The first card contains all of its SVG shapes, which are then converted to
 * an image in the background; cards rendered later use that image. A card that is already on screen keeps its shapes.
 */
export function DrawnOnce({ name, children }: { name: string; children: ReactNode }) {
  const shapes = useRef<SVGGElement>(null)
  const picture = useMemo(() => pictureOf(name), [name])
  useEffect(() => {
    if (shapes.current) takePicture(name, shapes.current)
  }, [name])
  // The key prevents React from reusing these elements for another drawing while they are being converted.
  if (!picture)
    return (
      <g key={name} ref={shapes}>
        {children}
      </g>
    )
  return <image href={picture} {...PICTURE} />
}
