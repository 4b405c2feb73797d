/*
 * Renders the start page of the clubs: the player's own club if there is one, a search field with
 * a button to create a club, and the clubs found. All state lives in the clubs object. Typing
 * calls its setSearch, and the tiles show whatever list it then holds. A failed request is
 * reported either above an existing list or in place of a missing one.
 */
import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { Field } from '../../shell/controls/Field'
import { EmptyState, FailedState, LoadingState } from '../../shell/controls/states'
import { TileGrid } from '../../shell/controls/TileGrid'
import { ClubEmblem } from './ClubEmblem'
import { ClubsError, SignInNotice } from './ClubsNotice'
import type { Club, MyClub } from './clubsService'
import type { Clubs } from './useClubs'

/** The player's own club, and a searchable list of all others. */
export function ClubsOverview({ clubs, isSignedOut }: { clubs: Clubs; isSignedOut: boolean }) {
  const { myClub, search, setSearch, listError, load, openForm, openClub } = clubs
  // Both buttons that open the form share these props, so they are enabled and disabled together.
  // A player can be in one club only, so the button is disabled for members, and its title tells
  // them why.
  const create = {
    disabled: myClub !== null,
    title: myClub ? 'Leave your current club first' : 'Found a new club',
    onClick: openForm,
    children: '+ Create Club',
  }

  // The error above the list appears only if an earlier list is still there; without one,
  // ClubTiles shows the error itself. Passing false for isSignedOut keeps the retry button, since
  // reading the list again helps signed-out visitors more than a sign-in link.
  return (
    <>
      {myClub && <MyClubRow club={myClub} onOpen={() => openClub(myClub.id)} />}
      {isSignedOut && <SignInNotice>Look around — sign in to found a club or join one.</SignInNotice>}
      <div className="clubs-bar">
        <Field
          label="Search clubs"
          hideLabel
          type="search"
          placeholder="Search clubs"
          autoComplete="off"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
          data-testid="clubs-search-input"
        />
        <Button tone="gold" {...create} data-testid="clubs-create-cta" />
      </div>
      {listError && clubs.clubs && <ClubsError text={listError} isSignedOut={false} onRetry={load} />}
      <div className="clubs-list" data-testid="clubs-list">
        <ClubTiles clubs={clubs} emptyAction={<Button {...create} data-testid="clubs-empty-create-cta" />} />
      </div>
    </>
  )
}

/**
 * Shows exactly one of loading text, error, empty state or tiles. The order matters: while
 * loading, neither an old error nor an old list is shown.
 */
function ClubTiles({ clubs, emptyAction }: { clubs: Clubs; emptyAction: ReactNode }) {
  const { clubs: clubsFound, loading, search, openClub, listError, load } = clubs
  if (loading) return <LoadingState text="Loading clubs…" testId="clubs-loading" />
  // A missing list differs from an empty one: null means that there is no result to show, and []
  // that no club was found. Without an error text, nothing is rendered here.
  if (!clubsFound) return listError && <FailedState text={listError} onRetry={load} testId="clubs-error" />
  // A search of spaces only counts as no search, so it gives "No clubs yet." and not "No club by
  // that name."
  if (clubsFound.length === 0)
    return search.trim() ? (
      <EmptyState title="No club by that name." action={emptyAction} testId="clubs-empty">
        Try fewer letters, or found it yourself.
      </EmptyState>
    ) : (
      <EmptyState title="No clubs yet." action={emptyAction} testId="clubs-empty">
        Be the first to found one — gather your circle under a single banner.
      </EmptyState>
    )
  return (
    <TileGrid className="clubs-tiles">
      {clubsFound.map((club) => (
        <ClubTile key={club.id} club={club} onOpen={() => openClub(club.id)} />
      ))}
    </TileGrid>
  )
}

/**
 * A club without a motto has an empty string and not null, so the dash needs || here; ?? would
 * leave the line blank.
 */
const MyClubRow = ({ club, onOpen }: { club: MyClub; onOpen: () => void }) => (
  <Card className="clubs-proud" data-testid="clubs-myclub-row">
    <ClubEmblem seed={club.emblemSeed} />
    <div className="v-note clubs-words">
      <Eyebrow>Your club</Eyebrow>
      <strong className="v-heading v-line" title={club.name} data-testid="clubs-myclub-name" translate="no">
        {club.name}
      </strong>
      <span className="v-line">{club.motto || '—'}</span>
    </div>
    <Button tone="green" onClick={onOpen} data-testid="clubs-myclub-open">
      Open
    </Button>
  </Card>
)

/**
 * The whole tile is one button, so it works with the keyboard without further code. HTML allows
 * only phrasing content inside a button, which is why the parts are spans and not divs.
 */
const ClubTile = ({ club, onOpen }: { club: Club; onOpen: () => void }) => (
  <button
    type="button"
    className="v-card v-tile clubs-tile"
    data-lifts
    data-testid={`clubs-tile-${club.slug}`}
    data-club-id={club.id}
    onClick={onOpen}
  >
    <ClubEmblem seed={club.emblemSeed} size={36} />
    <span className="v-note clubs-words">
      <strong className="v-heading v-line" translate="no">
        {club.name}
      </strong>
      <span className="v-line">{club.motto || '—'}</span>
      <span className="clubs-tile-facts">
        <span>
          {club.memberCount}/{club.maxMembers} members
        </span>
        <span data-policy={club.joinPolicy}>{club.joinPolicy === 'open' ? 'Open' : 'Invite only'}</span>
      </span>
    </span>
  </button>
)
