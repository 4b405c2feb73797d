import { useState } from 'react'
import './FriendAvatar.css'

/** A player's picture, or the first sign of the name. The name itself stands beside it. */
export function FriendAvatar({ url, name }: { url: string | null; name: string }) {
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null)
  const [initial = '?'] = name.trim()
  return (
    <span className="friend-avatar" aria-hidden="true">
      {url && url !== brokenUrl ? (
        <img src={url} alt="" draggable={false} referrerPolicy="no-referrer" onError={() => setBrokenUrl(url)} />
      ) : (
        initial.toUpperCase()
      )}
    </span>
  )
}
