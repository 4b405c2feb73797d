import { type ComponentProps, type ReactNode, useState } from 'react'
import './Portrait.css'

type PortraitProps = Omit<ComponentProps<'span'>, 'children'> & {
  photo: string | null | undefined
  /** A letter or a drawing in place of a missing photo. In lists, it also appears until the photo has loaded. */
  letter: ReactNode
  alt?: string
  /** "lazy" is for long lists. With "later", the photo is not loaded yet. */
  loading?: 'lazy' | 'later'
  photoTestId?: string
}

/** A player's picture in a golden ring. `--portrait` sets its size. */
export function Portrait({ photo, letter, alt = '', loading, photoTestId, className, ...rest }: PortraitProps) {
  const [brokenPhoto, setBrokenPhoto] = useState<string>()
  const shownPhoto = photo === brokenPhoto ? undefined : photo
  return (
    <span {...rest} className={className ? `v-portrait ${className}` : 'v-portrait'}>
      {shownPhoto && (
        <img
          loading={loading && 'lazy'}
          src={loading === 'later' ? undefined : shownPhoto}
          alt={alt}
          referrerPolicy="no-referrer"
          data-testid={photoTestId}
          onError={() => setBrokenPhoto(shownPhoto)}
        />
      )}
      {(!shownPhoto || loading) && letter}
    </span>
  )
}
