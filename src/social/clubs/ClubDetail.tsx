/*
 * Renders the page of one club: a head card with emblem, facts and an action button, and below it
 * the members. What was read about the club comes from detail, while clubs supplies the player's
 * own club, the state of a running action and the functions that join, leave, reload or go back.
 * ClubAction compares the two sources to choose a button, and a press on it calls join or leave of
 * clubs. Nothing is stored here, so the page changes only when these props change or the leave
 * button's waiting time ends.
 */
import { Button } from '../../shell/controls/Button'
import { Card, Chip } from '../../shell/controls/Card'
import { EmptyState, FailedState, LoadingState } from '../../shell/controls/states'
import { fullDay } from '../../shell/texts/dayTexts'
import { useTimePassed } from '../../table/cinematics/useTimePassed'
import { FriendAvatar } from '../friends/FriendAvatar'
import { ClubEmblem } from './ClubEmblem'
import { ClubsError, SignInNotice } from './ClubsNotice'
import type { Club, ClubMember } from './clubsService'
import type { ClubDetailState } from './useClubDetail'
import type { Clubs } from './useClubs'

interface ClubDetailProps {
  clubs: Clubs
  detail: ClubDetailState
  isSignedOut: boolean
}

/** Details of a club, its members, and the button to join or leave. */
export function ClubDetail({ clubs, detail, isSignedOut }: ClubDetailProps) {
  const { club, members, loading, error } = detail
  // An action error wins over a list error when both are set. The text appears below the head
  // card, so it needs a loaded club. It also replaces the sign-in notice, because ClubsError
  // already gives signed-out visitors the same link.
  const pageError = clubs.actionError ?? clubs.listError
  // Loading text, error and club are tested separately and not as alternatives, so a club that
  // detail still holds stays visible beside either of the other two.
  return (
    <>
      <Button size="small" className="clubs-back" onClick={clubs.openOverview} data-testid="clubs-detail-back-to-list">
        ← Back to Clubs
      </Button>
      {loading && <LoadingState text="Loading club…" testId="clubs-detail-loading" />}
      {error && <FailedState text={error} onRetry={() => clubs.readClub(detail.clubId)} testId="clubs-detail-error" />}
      {club && (
        <>
          <Card className="clubs-proud clubs-detail-head">
            <ClubEmblem seed={club.emblemSeed} size={56} />
            <div className="v-note clubs-words">
              <strong className="v-heading v-line" title={club.name} data-testid="clubs-detail-name" translate="no">
                {club.name}
              </strong>
              {club.motto && (
                <span className="v-line" title={club.motto}>
                  "{club.motto}"
                </span>
              )}
              <span className="clubs-chips">
                <Chip data-testid="clubs-detail-meta-members">
                  {club.memberCount}/{club.maxMembers} members
                </Chip>
                <Chip>{club.joinPolicy === 'open' ? 'Open join' : 'Invite only · no invitations yet'}</Chip>
                <Chip>{club.languageCode.toUpperCase()}</Chip>
              </span>
            </div>
            <ClubAction clubs={clubs} club={club} />
          </Card>
          {pageError && <ClubsError text={pageError} isSignedOut={isSignedOut} />}
          {isSignedOut && !pageError && <SignInNotice>Sign in to see the members' names.</SignInNotice>}
          <ul className="clubs-roster" data-testid="clubs-detail-roster">
            {members.length === 0 && (
              <li>
                <EmptyState title="No members yet." testId="clubs-roster-empty">
                  New members will appear here as they join.
                </EmptyState>
              </li>
            )}
            {members.map((member) => (
              <MemberRow key={member.id} member={member} />
            ))}
          </ul>
        </>
      )}
    </>
  )
}

function ClubAction({ clubs, club }: { clubs: Clubs; club: Club }) {
  const { myClub, isActing, join } = clubs
  // Membership is tested before the conditions for joining, so that members of a full or
  // invite-only club still get the button to leave it.
  if (myClub?.id === club.id) return <LeaveButton clubs={clubs} clubId={club.id} />
  // At 30 of 30 members there is no button, at 29 of 30 there is. This only spares a request that
  // would be refused: the count may be outdated by the time of the press, and the backend decides.
  if (myClub || club.joinPolicy !== 'open' || club.memberCount >= club.maxMembers) return null
  return (
    <Button tone="gold" busy={isActing} onClick={() => join(club.id)} data-testid="clubs-detail-join">
      Join Club
    </Button>
  )
}

/**
 * After joining, this button takes the place of "Join Club", and is disabled for a second. Players who tap several times
 * on a slow connection would otherwise leave the club at once.
 */
function LeaveButton({ clubs: { hasJoined, isActing, leave }, clubId }: { clubs: Clubs; clubId: string }) {
  // The waiting time counts only together with hasJoined. If that is false, the button can be used
  // at once.
  const isNoticed = useTimePassed(1000)
  return (
    <Button
      busy={isActing}
      disabled={hasJoined && !isNoticed}
      onClick={() => leave(clubId)}
      data-testid="clubs-detail-leave"
    >
      Leave Club
    </Button>
  )
}

/**
 * The role is shown as the backend sent it, and only owner gets the gold tone. The joining time
 * arrives as text and must be turned into a Date before fullDay can format it.
 */
const MemberRow = ({ member: { authUserId, displayName, avatarUrl, role, joinedAt } }: { member: ClubMember }) => (
  <li className="v-row clubs-member" data-testid={`clubs-roster-${authUserId}`}>
    <FriendAvatar url={avatarUrl} name={displayName} />
    <strong className="v-line" title={displayName} translate="no">
      {displayName}
    </strong>
    <Chip tone={role === 'owner' ? 'gold' : undefined} data-testid={`clubs-roster-role-${role}`}>
      {role}
    </Chip>
    <span className="v-note">since {fullDay(new Date(joinedAt))}</span>
  </li>
)
