import { Portrait } from '../../shell/controls/Portrait'

/** A player's photo, or the first letter of the name. The name itself is beside it. */
export function FriendAvatar({ url, name }: { url: string | null; name: string }) {
  const [initial = '?'] = name.trim()
  return <Portrait photo={url} letter={initial.toUpperCase()} loading="lazy" aria-hidden="true" />
}
