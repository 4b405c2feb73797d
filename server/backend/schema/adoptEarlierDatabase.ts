import { StartupError } from '../../startupError'
import type { SqlFile } from './applySchema'
import { type OwnerTransaction, readDropStatements } from './ownerTransaction'

/**
 * Until December 2026, about 80 migrations created both the tables and the procedures. `1000_baseline.sql` replaced them.
 * A database to which all of them were applied has the same tables, so the baseline counts as applied there.
 */
export async function adoptEarlierDatabase(tx: OwnerTransaction, procedures: SqlFile[]): Promise<void> {
  const { rows } = await tx.query<{ is_earlier: boolean; is_complete: boolean }>(`
    select to_regclass('public.profiles') is not null
        and not exists (select from internal.migrations where name = '1000_baseline.sql') as is_earlier,
      -- The last change to the tables.
      to_regclass('public.tournament_event_matches_p2_partner_user_id_idx') is not null as is_complete`)
  if (!rows[0]?.is_earlier) return
  if (!rows[0].is_complete) throw new StartupError(TOO_OLD)
  // Everything else was added by the operator, and is kept.
  const earlierObjects = new Set([...procedures.flatMap(({ sql }) => objectNames(sql)), ...REMOVED_FUNCTIONS])
  const dropStatements = (await readDropStatements(tx)).filter((statement) =>
    objectNames(statement).some((name) => earlierObjects.has(name)),
  )
  await tx.exec("insert into internal.migrations values ('1000_baseline.sql')")
  await tx.query('insert into internal.procedures values ($1, $2)', ['', dropStatements.join('\n')])
}

/** Returns the functions and policies that the statements create or drop. */
function objectNames(sql: string) {
  const statements = sql
    .replaceAll('public.', '')
    .matchAll(/(?:create|drop) (function [\w.]+|policy "[^"]+" on [\w.]+)/g)
  return [...statements].map(([, name]) => name)
}

/** Functions of the earlier migrations that the procedures no longer contain. Their triggers are dropped with them. */
const REMOVED_FUNCTIONS = [
  'create_club_v1',
  'is_fresh_ad_transaction',
  'is_shown_photo',
  'millis_from_base36',
  'name_for_new_user',
  'remove_photos',
  'server_tournament_seed_v1',
  'sits_in_room',
  'streak_day_after',
].map((name) => `function private.${name}`)

const LAST_EARLIER_MIGRATION = 'server/backend/migrations/0662_coins_without_testers.sql'

const TOO_OLD = `This database is older than ${LAST_EARLIER_MIGRATION}, and this version cannot update it.
Its data is unchanged. Update it with the last version that still has this file:

  git worktree add ../earlier $(git rev-list -1 HEAD -- ${LAST_EARLIER_MIGRATION})~1

There, start the local backend once with the same DATA_DIR, or apply the missing files in server/backend/migrations/ to the
hosted database in order. Then start this version again.`
