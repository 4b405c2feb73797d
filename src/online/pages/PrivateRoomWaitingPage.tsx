/*
 * Shows the waiting room of one private table, from taking a seat until the match begins. The
 * address selects the table, and one room object from useWaitingRoom supplies the seats, the
 * banner, the buttons and the connection state, so they agree with each other. A table that is
 * gone takes precedence: its seats and buttons disappear, while the banner card stays to explain
 * it. A seat in use elsewhere covers the page with a way to take it back. Notices appear as a
 * toast.
 */
import { useParams } from 'react-router'
import { useProfileAvatar } from '../../accounts/avatar/useProfileAvatar'
import { avatarUrlFromAuthUser } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { useToast } from '../../shell/controls/Toast'
import { currentProduct } from '../../shell/product/product'
import { LiveRegion } from '../../table/frame/LiveRegion'
import { takeNotice } from '../room/nextPageNotice'
import { PlayingElsewhere } from '../room/PlayingElsewhere'
import { SettingsButton } from '../room/SettingsButton'
import { useRunOnce } from '../socket/useRunOnce'
import { FailedInviteDialog } from '../waitingRoom/FailedInviteDialog'
import { PartnerBanner } from '../waitingRoom/PartnerBanner'
import { RoomActions } from '../waitingRoom/RoomActions'
import { RoomBannerCard } from '../waitingRoom/RoomBannerCard'
import { RoomCodeBar } from '../waitingRoom/RoomCodeBar'
import { roomAnnouncements } from '../waitingRoom/roomAnnouncements'
import { SeatsArena } from '../waitingRoom/SeatsArena'
import { useRoomInvites } from '../waitingRoom/useRoomInvites'
import { useWaitingRoom } from '../waitingRoom/useWaitingRoom'
import './PrivateRoomWaitingPage.css'

/** The waiting room of a private table before the match. */
export function PrivateRoomWaitingPage() {
  // An address without a code gives an empty string, so the room hook always receives a string.
  const { roomId = '' } = useParams()
  // The key creates the component anew when the address changes to another table. Otherwise state
  // of the previous table would carry over to the next one.
  return <PrivateRoomWaiting key={roomId} roomId={roomId} />
}

function PrivateRoomWaiting({ roomId }: { roomId: string }) {
  const room = useWaitingRoom(roomId)
  // One object serves the code bar, the seats and the dialog for failed invitations, so they share
  // the state of sharing and inviting.
  const invites = useRoomInvites(room.code)
  const { status, user } = useAuth()
  // The user counts only once the session is confirmed. Until then, and for guests, the account is
  // null and the avatar hook gets no id.
  const account = status === 'authenticated' ? user : null
  const { avatarUrl } = useProfileAvatar(account?.id ?? null, avatarUrlFromAuthUser(account))
  const { lobby, banner, connection } = room
  const { routes, name } = currentProduct()
  const [toast, showToast] = useToast('private-room-news', 4000)
  // The previous page may have left a message for this one. It is taken once, so a later render
  // cannot look for it again.
  useRunOnce(true, () => {
    const notice = takeNotice()
    if (notice) showToast(notice)
  })
  // React omits attributes whose value is undefined, so exactly one of data-gone and data-watched
  // is present. The dialog for failed invitations needs a seat that is held on this page, and
  // therefore never appears together with the panel for a seat in use elsewhere.
  return (
    <PremiumPageShell
      title="Get ready"
      subtitle="Private waiting room"
      backTo={routes.privateTable}
      backLabel="Back to private play"
      showHome
      homeTo={routes.lobby}
      homeLabel={name.toUpperCase()}
      actions={<SettingsButton testId="private-room-settings" />}
      noScroll
      testId="private-room-waiting-page"
    >
      <div
        className="v-body waiting-room"
        data-banner={banner.kind}
        data-gone={room.isGone || undefined}
        data-watched={room.isGone ? undefined : ''}
        data-testid="private-room-page-body"
      >
        <LiveRegion state={lobby} announcementsFor={roomAnnouncements} label="Players" testId="private-room-words" />
        {room.isGone ? (
          <div className="arena-felt" aria-hidden="true" />
        ) : (
          <>
            <header className="waiting-room-head">
              <RoomCodeBar code={room.code} connection={connection} invites={invites} />
              <PartnerBanner mySeat={lobby.mySeat} players={lobby.players} />
            </header>
            <SeatsArena room={room} invites={invites} photoUrl={avatarUrl ?? null} />
          </>
        )}
        <div className="waiting-room-next">
          {!room.isGone && <RoomActions room={room} />}
          <RoomBannerCard room={room} />
        </div>
      </div>
      {toast}
      {room.hasSeat && !room.isElsewhere && !room.isGone && (
        <FailedInviteDialog roomId={roomId} onSent={() => showToast('Invitation sent')} onShare={invites.share} />
      )}
      {room.isElsewhere && !room.isGone && <PlayingElsewhere onReclaimSeat={room.bindAgain} />}
    </PremiumPageShell>
  )
}
