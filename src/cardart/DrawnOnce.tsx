import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from './cardBox'
import { pictureOf, takePicture } from './cardPictures'

/** Decoded together with the rest of the frame, or a new card would be blank for a moment. */
const PICTURE = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT, decoding: 'sync' }

/**
 * A drawing that many cards share. The first card carries its hundreds of shapes; once the browser has made a picture
 * of them, every new card carries that picture alone. A card keeps what it began with: nothing changes in mid-flight.
 */
export function DrawnOnce({ name, children }: { name: string; children: ReactNode }) {
  const shapes = useRef<SVGGElement>(null)
  const picture = useMemo(() => pictureOf(name), [name])
  useEffect(() => {
    if (shapes.current) takePicture(name, shapes.current)
  }, [name])
  // With its own key, shapes that wait for their picture never turn into another card's.
  if (!picture)
    return (
      <g key={name} ref={shapes}>
        {children}
      </g>
    )
  return <image href={picture} {...PICTURE} />
}
