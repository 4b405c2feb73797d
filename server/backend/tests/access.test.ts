/*
 * Checks who may do what in the test database, for visitors and signed-in players. The first group
 * reads PostgreSQL's catalogs as the owner and looks for exceptions to rules about rights and
 * function source, so it needs no rows of its own. The second group runs a fixed script of SQL
 * statements as particular callers and compares each outcome with the expected row count or error
 * code. Both groups share one database and three players, which are created once before the tests,
 * and the script's changes stay in place from step to step. Exceptions are collected in lists that
 * must be empty, so a failure shows the offending entries and not just a count.
 */
import { beforeAll, describe, expect, it } from 'vitest'
import { type Caller, openTestDatabase, type TestDatabase } from './testDatabase'

/**
 * These variables get their values in `beforeAll`, which runs after the `describe` bodies have
 * been evaluated. Code that builds test data directly in a `describe` body can't read them yet.
 */
let world: TestDatabase
let ann: Caller
let bob: Caller
let eve: Caller
const visitor: Caller = { kind: 'visitor' }

beforeAll(async () => {
  world = await openTestDatabase()
  ann = await world.newPlayer('ann')
  bob = await world.newPlayer('bob')
  eve = await world.newPlayer('eve')
})

/** The only tables that clients have any rights on. */
const clientTables: Record<string, { visitor: string; player: string }> = {
  profiles: { visitor: 'select', player: 'select insert update' },
  rooms: { visitor: '', player: 'select insert' },
  room_players: { visitor: '', player: 'select insert update' },
  kestani29_matches: { visitor: 'select', player: 'select' },
  kestani29_user_stats: { visitor: 'select', player: 'select' },
  friend_requests: { visitor: '', player: 'select insert update' },
  clubs: { visitor: 'select', player: 'select' },
  club_memberships: { visitor: 'select', player: 'select' },
  tournament_entries: { visitor: '', player: 'select' },
  tournament_event_brackets: { visitor: 'select', player: 'select' },
  tournament_event_matches: { visitor: 'select', player: 'select' },
  tournament_event_leaderboards: { visitor: 'select', player: 'select' },
  client_quality_events: { visitor: 'insert', player: 'insert' },
}

describe('rights to tables and procedures', () => {
  it('gives clients access to the listed tables only, each with row-level security', async () => {
    // The cross join yields two rows per relation, one for each role. The verbs are joined in the
    // fixed order select, insert, update, delete, so the strings in `clientTables` must keep that
    // order: `rooms` gives 'select insert' for players, never 'insert select'. A right to a single
    // column already counts as access, hence `has_any_column_privilege`. Rights to delete don't
    // exist per column, so that verb is checked for the whole table.
    const tables = await world.asOwner(`
      select c.relname as name, c.relrowsecurity as guarded, r.role,
        (select coalesce(string_agg(verb, ' ' order by place), '')
          from unnest(array['select', 'insert', 'update', 'delete']) with ordinality v (verb, place)
          where case verb when 'delete' then has_table_privilege(r.role, c.oid, verb)
            else has_any_column_privilege(r.role, c.oid, verb) end) as verbs
      from pg_class c cross join (values ('anon'), ('authenticated')) r (role)
      where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'm', 'p')`)
    // An empty or wrong catalog query would make the next check pass without testing anything.
    // Each relation counts twice here, so the bound requires at least 36 relations.
    expect(tables.length).toBeGreaterThan(70)
    // A table that is absent from `clientTables` is expected to give no rights to either role, so
    // a new table fails here as soon as it grants something. Row-level security is required even
    // of tables without any grants. Views can't carry that flag, so a view in `public` is reported
    // too.
    const unprotectedTables = tables.filter((table) => {
      const expected = clientTables[String(table.name)] ?? { visitor: '', player: '' }
      return !table.guarded || table.verbs !== (table.role === 'anon' ? expected.visitor : expected.player)
    })
    expect(unprotectedTables).toEqual([])
  })

  it('hides server procedures and the private schema from clients', async () => {
    // In SQL `and` binds more tightly than `or`, so this is three separate searches. The first
    // finds executable public functions whose name neither ends in `_v1` or `_v2` nor is one of
    // the two listed names. The second finds functions whose name starts with `server`, even when
    // their ending would pass the first search. The third lists the private functions if a role
    // has usage of that schema.
    const reachable = await world.asOwner(`
      select p.proname as name, r.role
      from pg_proc p cross join (values ('anon'), ('authenticated')) r (role)
      where p.pronamespace = 'public'::regnamespace and has_function_privilege(r.role, p.oid, 'execute')
        and p.proname !~ '(_v[12]|^get_my_card_backs|^app_now)$'
      or p.pronamespace = 'public'::regnamespace and p.proname like 'server%'
        and has_function_privilege(r.role, p.oid, 'execute')
      or has_schema_privilege(r.role, 'private', 'usage') and p.pronamespace = 'private'::regnamespace`)
    expect(reachable).toEqual([])
  })

  it('pins the search path of every function that runs with the rights of its owner', async () => {
    // A function with its owner's rights would otherwise look up unqualified names along the
    // search path of its caller. A function without any settings has a null `proconfig`, which
    // unnests to no rows, so it is reported as well.
    const loose = await world.asOwner(`
      select proname from pg_proc
      where pronamespace in ('public'::regnamespace, 'private'::regnamespace) and prosecdef
        and not exists (select from unnest(proconfig) setting where setting like 'search_path=%')`)
    expect(loose).toEqual([])
  })

  it('has a `where` clause in every update and delete, because hosted backends require one', async () => {
    const functions = await world.asOwner(`
      select proname as name, prosrc as source from pg_proc
      where pronamespace in ('public'::regnamespace, 'private'::regnamespace)`)
    const changes = functions.flatMap(({ name, source }) => {
      // Comments go first, because an apostrophe in one, as in "don't", would otherwise open a
      // false string and swallow real code. Strings are emptied next, so that a `where` or a
      // semicolon inside a literal can't influence the search below.
      const code = String(source)
        .replace(/--.*/g, '')
        .replace(/'[^']*'/g, "''")
      // A match runs from the start of a change to the first semicolon, `returning` or the end of
      // the source. Stopping at `returning` matters for a delete inside a `with` query, where a
      // `where` of the outer select would otherwise count for the delete. An upsert's `do update
      // set` has no table name before `set` and is therefore not matched.
      const changingStatement = code.match(
        /\b(update\s+[\w.]+(\s+(as\s+)?\w+)?\s+set|delete\s+from)\b[^;]*?(;|\breturning\b|$)/gi,
      )
      return (changingStatement ?? []).map((change) => ({ name, change }))
    })
    // Guards against an expression that no longer matches the sources, which would leave the next
    // check with an empty list.
    expect(changes.length).toBeGreaterThan(30)
    expect(changes.filter(({ change }) => !/\bwhere\b/i.test(change))).toEqual([])
  })
})

describe('rows', () => {
  // Each step depends on the previous ones. "$ann" stands for a player's id, "$ann.profile" for the id of the profile.
  // The outcome is the number of rows read or written, or the error code.
  type Step = [who: () => Caller, what: string, outcome: number | string]
  // Only `folder` is filled in here. A value such as '$ann' stays in the text until the test
  // replaces it with an id. `returning id` is what makes a successful insert count as 1 row.
  const addPhoto = (folder: string) =>
    `insert into storage.objects (bucket_id, name, file_id, size, mime_type, cache_control)
      values ('avatars', '${folder}/b.jpg', gen_random_uuid(), 1, 'image/jpeg', '3600') returning id`
  // Callers are functions because the players don't exist yet when this array is built. 42501
  // means a missing right or a row refused by a policy, 23505 a duplicate key and 23514 a violated
  // check. Rows hidden by a policy cause no error: Ann's update of Bob's name gives 0. A
  // successful insert without `returning` gives 0 too, as with the visitor's quality event. Order
  // matters: Bob sees no room until he has taken a seat, and his request to Ann is a duplicate
  // until she cancels the accepted one.
  const steps: Step[] = [
    [() => visitor, 'select display_name from profiles', 0],
    [() => ann, "select id, display_name, avatar_url from profiles where auth_user_id = '$bob'", 1],
    [() => ann, 'select equipped_card_back from profiles', '42501'],
    [() => ann, "update profiles set display_name = 'Anna' where auth_user_id = '$ann' returning id", 1],
    [() => ann, "update profiles set display_name = 'Rob' where auth_user_id = '$bob' returning id", 0],
    [() => ann, "update profiles set avatar_moderation_status = 'approved' where auth_user_id = '$ann'", '42501'],
    [() => ann, "insert into profiles (auth_user_id) values ('$ann')", '23505'],
    [() => ann, "insert into profiles (auth_user_id) values ('$bob')", '42501'],
    [() => ann, "update profiles set avatar_url = 'https://x.example/a.jpg' where auth_user_id = '$ann'", '23514'],
    [
      () => ann,
      "update profiles set avatar_url = 'https://x.example/storage/avatars/$bob/a.jpg' where auth_user_id = '$ann'",
      '23514',
    ],
    [
      () => ann,
      "update profiles set avatar_url = 'https://x.example.evil.example/avatars/$ann/a.jpg' where auth_user_id = '$ann'",
      '23514',
    ],
    // Ann may not use a photo from Bob's folder, because Bob could replace the photo after it was approved.
    ...['avatars', '%61vatars'].map((bucket): Step => {
      // Bob's folder comes directly after the bucket and Ann's only later, so a rule that merely
      // searches for Ann's folder somewhere in the address would accept this. `%61` is the URL
      // encoding of "a", so the second variant names the same bucket without containing its plain
      // name at that place.
      const url = `https://x.example/storage/${bucket}/$bob/avatars/$ann/a.jpg`
      return [() => ann, `update profiles set avatar_url = '${url}' where auth_user_id = '$ann'`, '23514']
    }),
    [
      () => ann,
      "update profiles set avatar_url = 'https://x.example/storage/avatars/$ann/a.jpg' where auth_user_id = '$ann' returning id",
      1,
    ],

    [() => ann, addPhoto('$ann'), 1],
    [() => ann, addPhoto('$bob'), '42501'],
    [() => visitor, addPhoto('$ann'), '42501'],
    [() => bob, 'delete from storage.objects returning id', 0],
    [() => ann, 'select name from storage.objects', 1],
    [() => bob, 'select name from storage.objects', 0],
    [() => visitor, 'select name from storage.objects', 0],

    [
      () => ann,
      "insert into rooms (id, room_code, status, host_profile_id, visibility, max_players) values ('AAAAAA', 'AAAAAA', 'lobby', '$ann.profile', 'private', 4) returning *",
      1,
    ],
    [
      () => bob,
      "insert into rooms (id, room_code, host_profile_id) values ('AAAAAA', 'AAAAAA', '$bob.profile')",
      '23505',
    ],
    [
      () => bob,
      "insert into rooms (id, room_code, host_profile_id) values ('BBBBBB', 'BBBBBB', '$ann.profile')",
      '42501',
    ],
    [
      () => bob,
      "insert into rooms (id, room_code, host_profile_id, status) values ('BBBBBB', 'BBBBBB', '$bob.profile', 'playing')",
      '42501',
    ],
    [() => bob, 'select * from rooms', 0],
    [() => ann, "update rooms set status = 'closed'", '42501'],
    [
      () => bob,
      "insert into room_players (room_id, seat_id, team_id, profile_id, display_name, role) values ('AAAAAA', 'P2', 'B', '$bob.profile', 'Bob', 'host')",
      '42501',
    ],
    [
      () => bob,
      "insert into room_players (room_id, seat_id, team_id, profile_id, display_name, avatar_url) values ('AAAAAA', 'P2', 'B', '$bob.profile', 'Bob', 'https://x.example/a.jpg') returning *",
      1,
    ],
    [
      () => ann,
      "insert into room_players (room_id, seat_id, team_id, profile_id, display_name) values ('AAAAAA', 'P2', 'B', '$ann.profile', 'Ann')",
      '23505',
    ],
    [() => bob, 'select * from rooms', 1],
    [() => ann, 'select * from room_players where avatar_url is null', 1],
    [() => ann, 'update room_players set ready = true returning seat_id', 0],
    [() => bob, 'update room_players set ready = true returning seat_id', 1],
    [() => bob, "update room_players set seat_id = 'P1'", '42501'],
    [() => eve, 'select * from room_players', 0],

    [
      () => ann,
      "insert into friend_requests (from_user_id, to_user_id, status) values ('$ann', '$bob', 'pending') returning *",
      1,
    ],
    [() => bob, "insert into friend_requests (from_user_id, to_user_id) values ('$bob', '$ann')", '23505'],
    [() => bob, "insert into friend_requests (from_user_id, to_user_id) values ('$bob', '$bob')", '23514'],
    [() => bob, "insert into friend_requests (from_user_id, to_user_id) values ('$eve', '$bob')", '42501'],
    [
      () => bob,
      "insert into friend_requests (from_user_id, to_user_id, status) values ('$bob', '$eve', 'accepted')",
      '42501',
    ],
    [() => eve, 'select * from friend_requests', 0],
    [() => eve, "update friend_requests set status = 'declined' returning id", 0],
    [() => ann, "update friend_requests set status = 'accepted'", '42501'],
    [() => bob, "update friend_requests set from_user_id = '$eve'", '42501'],
    [() => bob, "update friend_requests set status = 'accepted' where status = 'pending' returning id", 1],
    [() => bob, "update friend_requests set status = 'pending'", '42501'],
    [() => ann, "insert into friend_requests (from_user_id, to_user_id) values ('$ann', '$bob')", '23505'],
    [() => bob, "insert into friend_requests (from_user_id, to_user_id) values ('$bob', '$ann')", '23505'],
    [() => ann, "update friend_requests set status = 'cancelled' where status = 'accepted' returning id", 1],
    [() => bob, "insert into friend_requests (from_user_id, to_user_id) values ('$bob', '$ann') returning id", 1],

    [() => ann, 'select * from tournament_entries', 1],
    [() => bob, 'select * from tournament_entries', 0],
    [() => visitor, 'select * from tournament_entries', '42501'],

    [() => ann, "select kestani29_open_match_v1('quick_match', 7)", 1],
    [() => ann, 'select * from kestani29_matches', 1],
    [() => bob, 'select * from kestani29_matches', 0],
    [() => visitor, 'select * from kestani29_matches', 0],

    [
      () => visitor,
      "insert into client_quality_events (session_id, event_kind, platform) values ('s', 'ws_drop', 'web')",
      0,
    ],
    [
      () => visitor,
      "insert into client_quality_events (session_id, event_kind, platform, error_message) values ('s', 'ws_drop', 'web', repeat('x', 1001))",
      '23514',
    ],
    [() => visitor, 'select * from client_quality_events', '42501'],
  ]

  it('allows each caller exactly what the row policies say', async () => {
    const players = { ann, bob, eve }
    const enter = 'select * from tournament_enter_v1($1, $2, 2500)'
    await world.setNow('2026-06-13T12:00:00Z')
    // The steps build their photo addresses on this host. It must be stored before they run,
    // because one of them expects an address in Ann's own folder to be accepted.
    await world.asOwner("insert into private.settings values ('public_storage_url', 'https://x.example')")
    // Gives Ann the single tournament entry that later steps expect her to see and Bob not to see.
    // A refused entry rejects the promise and ends the test before the first step.
    await world.sql(ann, enter, ['grand-opening', 'open'])
    const ids = new Map<string, string>()
    for (const [name, caller] of Object.entries(players)) {
      const id = caller.kind === 'player' ? caller.id : ''
      ids.set(`$${name}`, id)
      const [profile] = await world.asOwner('select id from profiles where auth_user_id = $1', [id])
      ids.set(`$${name}.profile`, String(profile?.id))
    }
    const unexpectedRights: unknown[] = []
    for (const [who, what, expected] of steps) {
      // Ids are pasted into the text because some placeholders stand inside longer literals, such
      // as addresses, where a query parameter can't go. The optional `.profile` belongs to the
      // match, so '$bob.profile' is looked up as a whole, while '$ann/a.jpg' stops at the slash
      // and yields '$ann'. Unknown names remain as they are.
      const sql = what.replace(/\$\w+(\.profile)?/g, (name) => ids.get(name) ?? name)
      // The steps are awaited one at a time, since each relies on the rows left by earlier ones.
      // An error without a code turns into its text, which equals no expected outcome and so
      // appears in the report.
      const outcome = await world.sql(who(), sql).then(
        (rows) => rows.length,
        (error: { code?: string }) => error.code ?? String(error),
      )
      // The loop goes on after a mismatch. As later steps build on earlier ones, the first entry
      // in the list is the one to look at first.
      if (outcome !== expected) unexpectedRights.push({ what, expected, outcome })
    }
    expect(unexpectedRights).toEqual([])
  })
})
