import { useRef } from 'react'
import { Portrait } from '../../shell/controls/Portrait'
import { useIsNearViewport } from '../../shell/hooks/useIsNearViewport'

/**
 * A player's photo in a list, or the first letter of the name. The name itself is beside it. Browsers load photos with
 * `loading="lazy"` long before the player scrolls to them, so that most of a list would be loaded at once.
 */
export function FriendAvatar({ url, name }: { url: string | null; name: string }) {
  const [initial = '?'] = name.trim()
  const portrait = useRef<HTMLSpanElement>(null)
  const isNear = useIsNearViewport(portrait)
  return (
    <Portrait
      ref={portrait}
      photo={url}
      letter={initial.toUpperCase()}
      loading={isNear ? 'lazy' : 'later'}
      aria-hidden="true"
    />
  )
}
