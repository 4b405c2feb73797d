// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest'
import { decideInterstitial, EMPTY_INTERSTITIAL_STATE, readInterstitialState } from './interstitialPacing'
import {
  checkPlacementAvailability,
  readRewardedPlacementState,
  recordPlacementShown,
  utcDayKey,
} from './placementCaps'

/**
 * Noon leaves twelve hours to midnight UTC on both sides, so payouts some minutes earlier fall on
 * the same counting day.
 */
const NOON = Date.parse('2026-05-09T12:00:00Z')
const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

beforeEach(() => localStorage.clear())

describe('availability of a placement', () => {
  // Replays the payouts in order through `recordPlacementShown`, starting from the empty storage,
  // so that the checked state has the day key, count and time that real payouts would leave.
  const check = (id: string, payouts: number[], now = NOON, bridge = true, flow = true) => {
    const state = payouts.reduce((before, at) => recordPlacementShown(id, before, at), readRewardedPlacementState())
    return checkPlacementAvailability(id, state, now, bridge, flow)
  }
  const lateLastNight = Date.parse('2026-05-08T23:50:00Z')
  const earlyToday = Date.parse('2026-05-09T00:10:00Z')

  // The two times are 20 minutes apart but on different UTC dates. The old day key makes the count
  // 0 again, while the wait is still measured from the payout: 10 minutes left after 20 means a
  // cooldown of 30.
  it('the daily limit resets at midnight, though a cooldown continues', () => {
    expect(check('lobby_daily_chest', [lateLastNight], earlyToday)).toEqual({ available: true, remainingToday: 1 })
    expect(check('post_match_loss_consolation', [lateLastNight], earlyToday)).toEqual({
      available: false,
      reason: 'cooldown',
      remainingToday: 3,
      cooldownRemainingMs: 10 * MINUTE,
    })
  })

  // The daily limit is tested before the cooldown, so a chest paid 5 minutes ago reports the
  // limit. With two payouts, the wait counts from the later one.
  it.each([
    ['lobby_daily_chest', [NOON - 5 * MINUTE], 'daily_cap'],
    ['post_match_coin_boost', [NOON - 30 * MINUTE, NOON - 5 * MINUTE], 'cooldown'],
    ['season_pass_xp_boost', [], 'placement_not_live'],
    ['elsewhere', [], 'unknown_placement'],
  ] as const)('%s with payouts at %j: %s', (id, payouts, reason) => {
    // The copy is needed because `as const` makes the lists readonly, which `check` does not
    // accept.
    expect(check(id, [...payouts])).toMatchObject({ available: false, reason })
  })

  it('is available again after its cooldown, and never without the bridge', () => {
    expect(check('post_match_coin_boost', [NOON - 9 * MINUTE])).toEqual({ available: true, remainingToday: 5 })
    // A payout dated three days ahead has another day key, so it does not count for today, and its
    // future time starts no cooldown.
    expect(check('post_match_coin_boost', [NOON + 3 * DAY]), 'paid while the clock ran ahead').toMatchObject({
      available: true,
    })
    // Both switches are tested before the placement is looked up, so even an unknown id reports
    // the switch.
    expect(check('elsewhere', [], NOON, false)).toMatchObject({ reason: 'ads_bridge_off' })
    expect(check('elsewhere', [], NOON, true, false)).toMatchObject({ reason: 'ads_serve_flow_off' })
  })

  it.each(['null', '{}', '{"entries":0}', 'no json'])('treats a stored %s as never shown', (text) => {
    localStorage.setItem('velmora304.adstate.rewardedPlacements.v1', text)
    expect(readRewardedPlacementState()).toEqual({ entries: {} })
  })
})

describe('ads after a match', () => {
  const today = utcDayKey(NOON)
  const seasoned = { ...EMPTY_INTERSTITIAL_STATE, lifetimeMatches: 20 }
  // The states hold the count before the match. One earlier match becomes 2, which is still within
  // the warmup of 2, and two become 3.
  it.each([
    ['the second match', { ...EMPTY_INTERSTITIAL_STATE, lifetimeMatches: 1 }, 'warmup'],
    ['the third match', { ...EMPTY_INTERSTITIAL_STATE, lifetimeMatches: 2 }, 'serve'],
    ['eight served today', { ...seasoned, dayKey: today, dayCount: 8 }, 'daily_cap'],
    ['eight served yesterday', { ...seasoned, dayKey: '2026-05-08', dayCount: 8 }, 'serve'],
    ['one served 4:59 ago', { ...seasoned, lastShownAtMs: NOON - 299_000 }, 'cooldown'],
    ['one served 5:00 ago', { ...seasoned, lastShownAtMs: NOON - 300_000 }, 'serve'],
    ['one served while the clock was ahead', { ...seasoned, lastShownAtMs: NOON + 3 * DAY }, 'serve'],
  ])('%s', (_case, state, expected) => {
    const { decision, next } = decideInterstitial(state, NOON, true, true)
    expect(decision.serve ? 'serve' : decision.reason).toBe(expected)
    expect(next.lifetimeMatches).toBe(state.lifetimeMatches + 1)
    // A skipped ad must leave the time alone, or frequent matches would keep extending the
    // cooldown.
    expect(next.lastShownAtMs).toBe(decision.serve ? NOON : state.lastShownAtMs)
  })

  it('counts matches without ads, and keeps the valid fields of a damaged record', () => {
    expect(decideInterstitial(seasoned, NOON, false, true)).toMatchObject({
      decision: { serve: false, reason: 'ads_bridge_off' },
      next: { lifetimeMatches: 21 },
    })
    // Each field has its own fallback: the text "8" becomes 0, while the valid 5 survives.
    localStorage.setItem('velmora304.adstate.interstitial.v1', '{"dayCount":"8","lifetimeMatches":5}')
    expect(readInterstitialState()).toEqual({ ...EMPTY_INTERSTITIAL_STATE, lifetimeMatches: 5 })
  })
})
