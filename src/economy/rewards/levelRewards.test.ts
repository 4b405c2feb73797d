// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pendingLevelUp } from '../levelUp/levelUpEnvelope'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState, saveProgressionState } from '../progression/progressionRecord'
import { claimMatchReward, submitPendingClaims } from './matchRewardClaims'

type Connection = 'ok' | 'slow' | 'requestLost' | 'responseLost'

/** A backend that adds up the XP of matches and missions. */
const server = vi.hoisted(() => ({
  user: { id: 'ana' } as { id: string } | null,
  connection: 'ok' as Connection,
  xp: 0,
  /** For each paid match or mission, the XP total right after the payment. */
  paid: new Map<unknown, number>(),
}))
vi.mock('../../accounts/session/authStore', () => ({
  authStore: { getSnapshot: () => ({ status: server.user ? 'authenticated' : 'anonymous', user: server.user }) },
  onSignOut: () => {},
}))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    async rpc(name: string, args: Record<string, unknown>) {
      const { connection } = server
      const id = args.p_claim ?? args.p_match_id
      if (connection === 'slow') await new Promise((resolve) => setTimeout(resolve, 5000))
      if (connection !== 'requestLost' && name !== 'record_player_stats_v1' && !server.paid.has(id)) {
        server.xp += 150
        server.paid.set(id, server.xp)
      }
      if (connection.endsWith('Lost')) return { data: null, error: { code: '', message: 'TypeError: Failed to fetch' } }
      return { data: [{ reason_code: 'GRANTED', xp_awarded: 150, xp_total: server.paid.get(id) }], error: null }
    },
  }),
}))

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  Object.assign(server, { user: { id: 'ana' }, connection: 'ok', xp: 400, paid: new Map() })
  saveProgressionState({ ...loadProgressionState(), xp: 400 })
})
afterEach(() => vi.useRealTimers())

let matches = 0

/** Wins a match, whose reward is requested over the given connection. */
async function winMatch(connection: Connection) {
  const match = { matchType: 'completed', matchId: `m${++matches}`, handsPlayed: 7 } as const
  server.connection = connection
  progressionActions.applyMatchEnd('win', { ...match, mode: 'quick', authState: 'signed', tierIdOverride: null })
  claimMatchReward('ana', { ...match, mode: 'quickplay', outcome: 'win' })
  await vi.advanceTimersByTimeAsync(100)
  server.connection = 'ok'
}
const claimMission = () => progressionActions.claimMission('win_one_match')

test.each([
  { connection: 'slow', event: 'the player claims a mission', happens: claimMission },
  { connection: 'requestLost', event: 'the player claims a mission', happens: claimMission },
  { connection: 'responseLost', event: 'another match is paid', happens: () => winMatch('ok') },
  {
    connection: 'slow',
    event: 'the player signs out',
    async happens() {
      server.user = null
      await vi.advanceTimersByTimeAsync(10_000)
      server.user = { id: 'ana' }
      void submitPendingClaims('ana')
    },
  },
] as const)('a new level is rewarded once: $connection, and $event', async ({ connection, happens }) => {
  await winMatch(connection)
  await happens()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(pendingLevelUp.read()).toMatchObject({ previousLevel: 1, newLevel: 2, levelUpBonusCoins: 250 })
})
