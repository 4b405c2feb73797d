/*
 * Renders one player as a list item with photo and name, around a note and buttons that the caller
 * supplies.
 */
import type { ReactNode } from 'react'
import { FriendAvatar } from './FriendAvatar'
import '../../shell/controls/controls.css'
import './PlayerRow.css'

interface PlayerRowProps {
  name: string
  avatarUrl: string | null
  /** Additional text below the name. */
  note?: ReactNode
  /** Buttons for this player. */
  children: ReactNode
}

/**
 * The root must stay an `li`, because `PlayerRows` focuses the direct children of its list.
 */
export function PlayerRow({ name, avatarUrl, note, children }: PlayerRowProps) {
  return (
    <li className="v-card player-row">
      <FriendAvatar url={avatarUrl} name={name} />
      <div className="player-row-who">
        <strong className="v-line" title={name} translate="no">
          {name}
        </strong>
        {note}
      </div>
      <div className="player-row-acts">{children}</div>
    </li>
  )
}
