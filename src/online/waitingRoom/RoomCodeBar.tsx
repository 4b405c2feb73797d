/*
 * Shows the room code beside the connection state and offers to copy or share it. The component
 * holds no state: `invites` reports how the last copy or share went, two tables turn that into
 * button texts, and `useConnectionLabel` turns the connection into a text and a tone. The buttons
 * stay enabled in each state, so a failed attempt can be repeated.
 */
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import type { ConnectionState } from '../socket/connectionStatus'
import { useConnectionLabel } from '../socket/useConnectionLabel'
import type { CopyState, RoomInvites, ShareState } from './useRoomInvites'
import './RoomCodeBar.css'

/**
 * `text` is visible, `name` becomes the `aria-label` and `hint` the tooltip. The label replaces
 * the visible text for screen readers, so it has to change with the state as well.
 */
type ButtonCopy = { text: string; name: string; hint: string }

/**
 * `Record` makes the compiler demand an entry for each state, so the lookup below cannot miss.
 */
const COPY: Readonly<Record<CopyState, ButtonCopy>> = {
  idle: { text: 'Copy', name: 'Copy room code', hint: 'Copy room code' },
  copied: { text: 'Copied', name: 'Code copied', hint: 'Copied' },
  failed: { text: 'Try again', name: 'Copy room code', hint: 'Copy failed — long-press the code to copy' },
}

/**
 * 'copied' differs from 'shared' in that the link is on the clipboard and the player still has to
 * send it.
 */
const SHARE: Readonly<Record<ShareState, ButtonCopy>> = {
  idle: { text: 'Share ↗', name: 'Share invite link', hint: 'Share invite link' },
  shared: { text: 'Shared ✓', name: 'Invite shared', hint: 'Shared' },
  copied: { text: 'Link copied', name: 'Invite link copied', hint: 'Link copied' },
  cancelled: { text: 'Cancelled', name: 'Share cancelled', hint: 'Share cancelled' },
  failed: { text: 'Try Copy', name: 'Tap Copy to share', hint: 'Tap Copy to share' },
}

/**
 * `as const` keeps the literal types instead of widening them to string; undefined passes no tone
 * to the chip.
 */
const TONES = { connected: 'good', neutral: undefined, warn: 'danger' } as const

type RoomCodeBarProps = { code: string; connection: ConnectionState; invites: RoomInvites }

/** The room code with buttons to copy and share it, and the state of the connection. */
export function RoomCodeBar({ code, connection, invites }: RoomCodeBarProps) {
  const { copyState, shareState } = invites
  const copy = COPY[copyState]
  const share = SHARE[shareState]
  const connectionState = useConnectionLabel(connection)
  return (
    <div className="room-code-bar">
      <div className="room-code-pill" data-testid="private-room-code-pill">
        <span className="v-note">Code</span>
        <strong data-testid="private-room-code-value" translate="no">
          {code}
        </strong>
        <Chip tone={TONES[connectionState.tone]} role="status" data-testid="private-room-connection-pill">
          {connectionState.text}
        </Chip>
      </div>
      <div className="room-code-ways">
        <Button
          size="small"
          aria-label={copy.name}
          title={copy.hint}
          data-testid="private-room-code-copy"
          data-copied={copyState === 'copied'}
          data-copy-failed={copyState === 'failed'}
          onClick={invites.copy}
        >
          {copy.text}
        </Button>
        <Button
          size="small"
          aria-label={share.name}
          title={share.hint}
          data-testid="private-room-code-share"
          data-share-status={shareState}
          onClick={invites.share}
        >
          {share.text}
        </Button>
      </div>
      {copyState === 'failed' && (
        <p className="v-note" role="status" data-testid="private-room-code-copy-failed">
          Copy not available — long-press the code above to copy it manually.
        </p>
      )}
    </div>
  )
}
