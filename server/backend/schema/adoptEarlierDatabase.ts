import { StartupError } from '../../startupError'
import { type OwnerTransaction, readDropStatements } from './ownerTransaction'

/**
 * Until December 2026, about 80 migrations created both the tables and the procedures. `1000_baseline.sql` replaced them.
 * A database to which all of them were applied has the same tables, so the baseline counts as applied there.
 */
export async function adoptEarlierDatabase(tx: OwnerTransaction): Promise<void> {
  const { rows } = await tx.query<{ is_earlier: boolean; is_complete: boolean }>(`
    select to_regclass('public.profiles') is not null
        and not exists (select from internal.migrations where name = '1000_baseline.sql') as is_earlier,
      -- The last change to the tables.
      to_regclass('public.tournament_event_matches_p2_partner_user_id_idx') is not null as is_complete`)
  if (!rows[0]?.is_earlier) return
  if (!rows[0].is_complete) throw new StartupError(TOO_OLD)
  const dropStatements = (await readDropStatements(tx)).filter((statement) => EARLIER_OBJECTS.test(statement))
  await tx.exec("insert into internal.migrations values ('1000_baseline.sql')")
  await tx.query('insert into internal.procedures values ($1, $2)', ['', dropStatements.join('\n')])
}

/** Matches what the earlier migrations created, and not what an operator may have added. */
const EARLIER_OBJECTS =
  /^drop function (private\.|(public\.)?(\w+_v\d|get_my_card_backs)\()|^drop policy "(a player|players|both sides|every device|everyone (follows|sees (clubs|members)))[ "]/

const LAST_EARLIER_MIGRATION = 'server/backend/migrations/0662_coins_without_testers.sql'

const TOO_OLD = `This database is older than ${LAST_EARLIER_MIGRATION}, and this version cannot update it.
Its data is unchanged. Update it with the last version that still has this file:

  git worktree add ../earlier $(git rev-list -1 HEAD -- ${LAST_EARLIER_MIGRATION})~1

There, start the local backend once with the same DATA_DIR, or apply the missing files in server/backend/migrations/ to the
hosted database in order. Then start this version again.`
