import { Chip } from '../../shell/controls/Card'
import { isGettingReady, type PresenceEntry } from '../presence/presenceEntry'

const PRESENCE_LABELS = {
  offline: { text: 'Offline', name: 'Offline' },
  online: { text: 'Online', name: 'Online' },
  in_game: { text: 'In Game', name: 'In a game' },
  away: { text: 'Away', name: 'Away' },
} as const
const GETTING_READY_LABEL = { text: 'Getting Ready', name: 'Getting ready at a private table' }

export function FriendPresencePill({ entry }: { entry: PresenceEntry | undefined }) {
  const presence = entry?.status ?? 'offline'
  const { text, name } = entry && isGettingReady(entry) ? GETTING_READY_LABEL : PRESENCE_LABELS[presence]
  return (
    <Chip
      className="friend-presence"
      role="img"
      aria-label={name}
      data-testid="friend-presence-pill"
      data-presence={presence}
    >
      {text}
    </Chip>
  )
}
