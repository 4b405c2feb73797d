/*
 * Explains a failed friend invitation and offers the ways on from it. The failure lives in the
 * shared `failedInvite` store, and the dialog is open just as long as that store holds an entry
 * for its own `roomId`; closing means writing null. A retry runs the `tryAgain` stored with the
 * failure, then looks at the store again to learn how it went.
 */
import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { useStore } from '../../shell/hooks/store'
import { ConfirmDialog } from '../../table/confirm/ConfirmDialog'
import { failedInvite, type InviteFailure } from '../invites/inviteFriend'

const TEXTS: Readonly<Record<InviteFailure, string>> = {
  'signed-out': 'You are not signed in, so the invitation was not sent.',
  'not-friends': 'This player is no longer on your friends list.',
  'rate-limited': 'You have sent many invitations in one minute. Wait a moment, then try again.',
  'not-sent': 'The server does not answer. Check your connection, then try again.',
  unconfirmed: 'The server did not answer. Your friend may have got the invitation all the same.',
  refused: 'The server did not accept the invitation.',
}

/** These attempts would fail again. */
const FINAL_FAILURES: readonly InviteFailure[] = ['signed-out', 'not-friends']

type FailedInviteDialogProps = {
  roomId: string
  /** Called when the invite was sent after all. */
  onSent: () => void
  /** Shares the link to the table, with which everybody can join. */
  onShare: () => void
}

/** Tells the host why a friend did not get the invitation to this table. */
export function FailedInviteDialog({ roomId, onSent, onShare }: FailedInviteDialogProps) {
  const invite = useStore(failedInvite)
  const [isSending, setIsSending] = useState(false)
  // An empty store yields undefined here, so this one test covers both no failure and a failure of
  // another room. It must stay below the two hooks, as React needs the same hooks on each render.
  if (invite?.roomId !== roomId) return null
  const { failure, tryAgain } = invite
  // With 'not-friends', for example, the retry button is left out and the share button turns gold
  // in its place.
  const isFinal = FINAL_FAILURES.includes(failure)
  const close = () => failedInvite.write(null)

  async function sendAgain() {
    setIsSending(true)
    await tryAgain()
    setIsSending(false)
    // `invite` still holds the entry from the render that started this attempt, so the store is
    // read afresh. A null there counts as sent.
    if (!failedInvite.read()) onSent()
  }

  return (
    <ConfirmDialog
      testId="private-room-invite-failed"
      title={failure === 'unconfirmed' ? 'FRIEND INVITED?' : 'FRIEND NOT INVITED'}
      body={`${TEXTS[failure]} You can also send the link to your table.`}
      stayLabel="Close"
      onStay={close}
      busy={isSending}
      data={{ 'data-failure': failure }}
    >
      <div className="table-question__ways">
        {!isFinal && (
          <Button tone="gold" busy={isSending} data-testid="private-room-invite-again" onClick={sendAgain}>
            {isSending ? 'SENDING…' : 'TRY AGAIN'}
          </Button>
        )}
        <Button
          tone={isFinal ? 'gold' : 'quiet'}
          disabled={isSending}
          data-testid="private-room-invite-share"
          onClick={() => {
            close()
            onShare()
          }}
        >
          SHARE THE LINK
        </Button>
      </div>
      <CloseButton aria-label="Close" disabled={isSending} onClick={close} />
    </ConfirmDialog>
  )
}
