import { type ComponentProps, type ReactNode, useState } from 'react'
import './Portrait.css'

type PortraitProps = Omit<ComponentProps<'span'>, 'children'> & {
  photo: string | null | undefined
  /** Shown if there is no photo or if the photo fails to load: a letter or a drawing. */
  letter: ReactNode
  alt?: string
  photoTestId?: string
}

/** A player's picture in a golden ring. `--portrait` sets its size. */
export function Portrait({ photo, letter, alt = '', photoTestId, className, ...rest }: PortraitProps) {
  const [brokenPhoto, setBrokenPhoto] = useState<string>()
  return (
    <span {...rest} className={className ? `v-portrait ${className}` : 'v-portrait'}>
      {photo && photo !== brokenPhoto ? (
        <img
          src={photo}
          alt={alt}
          referrerPolicy="no-referrer"
          data-testid={photoTestId}
          onError={() => setBrokenPhoto(photo)}
        />
      ) : (
        letter
      )}
    </span>
  )
}
