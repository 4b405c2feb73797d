// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { switchStorageNamespace } from '../../shell/storage/storageNamespaces'
import { AdMobBridge } from './adMobBridge'
import type { AdPlugin } from './adPlugin'
import { EMPTY_INTERSTITIAL_STATE, saveInterstitialState, serveMatchEndInterstitial } from './interstitialPacing'
import { rewardedAdCtaLabels } from './rewardedAdState'
import { type RewardedAdOptions, useRewardedAd } from './useRewardedAd'

/**
 * Vitest moves `vi.mock` calls above the imports, so the values that their factories use must be
 * hoisted too. `reply` answers a verification, `serving` overrides the ad settings, `refusal`
 * replaces the whole settings result, and `funnel` collects the recorded event kinds.
 */
const backend = vi.hoisted(() => ({
  reply: {} as unknown,
  funnel: [] as unknown[],
  serving: {} as Record<string, unknown>,
  refusal: undefined as object | undefined,
}))
const verify = vi.hoisted(() => vi.fn())
// Replaces just the client and keeps the module's other exports, so a verification request ends in
// `verify`, which receives its body.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  getBackendClient: () => ({
    functions: { invoke: async (_name: string, { body }: { body: object }) => verify(body) },
  }),
}))
// The original `needsSignIn` must stay, because `mayServeInterstitial` uses it to decide whether
// to ask the guest procedure.
vi.mock('../../shell/backend/procedure', async (original) => ({
  ...(await original<object>()),
  callProcedure: async (name: string, args: Record<string, unknown>) => {
    // This mock skips the schema and its fallbacks, so the empty map for placements is supplied
    // here. Without it, `mayServeRewardedAd` would throw when it looks up the placement.
    if (name === 'get_ad_serve_config_v1')
      return backend.refusal ?? { ok: true, value: { kill_switch_per_placement: {}, ...backend.serving } }
    if (name === 'guest_ads_on_v1') return { ok: true, value: backend.serving.guests }
    // Any other procedure is taken for a funnel event. The returned number does no harm, because
    // `recordAdFunnelEvent` ignores the result.
    return backend.funnel.push(args.p_event_kind)
  },
}))
vi.mock('../../shell/flags/featureFlags', () => ({ isFeatureEnabled: () => true }))

const WATCHED = {
  status: 'rewarded',
  transactionId: 'cl:a:b:c',
  amount: 1,
  currency: 'coins',
  adUnitId: 'unit',
} as const
const on = () => true
const REWARD = { type: 'coins', amount: 1 }

/** Creates a plugin whose video is watched to the end. */
function pluginWith(changes: Partial<AdPlugin> = {}) {
  // The listeners are kept without their event names, so the video below sends the reward to each
  // of them. Tests that depend on the kind of event use `hears` instead.
  const listeners = new Set<(reward: unknown) => void>()
  const initialize = vi.fn(async () => {})
  const plugin: AdPlugin = {
    initialize,
    addListener: async (_event, listener) => {
      listeners.add(listener)
      return { remove: () => void listeners.delete(listener) }
    },
    prepareRewardVideoAd: async () => {},
    // The reward arrives before the promise resolves. A replacement that resolves without calling
    // the listeners therefore stands for a video closed early.
    showRewardVideoAd: async () => {
      for (const listener of listeners) listener(REWARD)
    },
    ...changes,
  }
  return { plugin, listeners, initialize }
}

const switches = { rewardedBridge: on, rewardedServeFlow: on, interstitialBridge: on, interstitialServeFlow: on }
/** Tells the bridge that no ad covers the page any more. */
let uncoverPage = () => {}
const bridgeWith = (plugin: AdPlugin | null, platform: 'android' | 'web' = 'android') =>
  new AdMobBridge({
    platform,
    plugin,
    ...switches,
    rewardedAdUnitId: 'unit/1234567890',
    listenForUncoveredPage: async (listener) => {
      uncoverPage = listener
      return { remove: () => {} }
    },
  })

describe('ads bridge', () => {
  it('creates the transaction id from the player and the ad unit', async () => {
    const { plugin } = pluginWith()
    // The id takes the first 8 characters of the player's id and the part of the ad unit id after
    // the slash, here 01234567 and 1234567890. The last part varies, so the pattern checks just
    // its characters.
    const adResult = await bridgeWith(plugin).showRewardedAd({ userId: '0123456789abcdef' })
    expect(adResult).toMatchObject({ status: 'rewarded', currency: 'coins', amount: 1 })
    expect(adResult).toHaveProperty('transactionId', expect.stringMatching(/^cl:01234567:1234567890:[0-9a-z]+$/))
  })

  // Each case replaces one method of a plugin that otherwise works. The error text of 200
  // characters shows that a reason is cut to 96.
  it.each([
    ['closed early', { showRewardVideoAd: async () => {} }, { status: 'dismissed_before_reward' }],
    [
      'not loaded',
      { prepareRewardVideoAd: () => Promise.reject(new Error('x'.repeat(200))) },
      { status: 'load_failed', reason: 'x'.repeat(96) },
    ],
    [
      'not played',
      { showRewardVideoAd: () => Promise.reject(new Error('busy')) },
      { status: 'show_failed', reason: 'busy' },
    ],
  ])('returns the result of an ad that was %s, and removes its listeners', async (_case, changes, result) => {
    const { plugin, listeners } = pluginWith(changes)
    expect(await bridgeWith(plugin).showRewardedAd()).toEqual(result)
    // Listeners must go on failure as well, or events of a later ad would reach the handlers of an
    // ad that has ended.
    expect(listeners.size).toBe(0)
  })

  describe('with a plugin that never responds', () => {
    beforeEach(() => void vi.useFakeTimers())
    afterEach(() => void vi.useRealTimers())
    // A promise that stays pending, so the bridge can finish only through an event or a time limit
    // of its own.
    const silent = () => new Promise<never>(() => {})
    // Imitates a phone that reports by events alone. The dismissal comes 5000 ms after the video
    // starts and the given event 100 ms later, with the promise still pending. With a name that
    // nobody listens to, such as 'nothing', the dismissal stands alone.
    const hears = (event: string, payload?: unknown): Partial<AdPlugin> => {
      const listeners = new Map<string, (payload: unknown) => void>()
      return {
        addListener: async (name, listener) => {
          listeners.set(name, listener)
          return { remove: () => void listeners.delete(name) }
        },
        showRewardVideoAd: () => {
          setTimeout(() => listeners.get('onRewardedVideoAdDismissed')?.({}), 5000)
          setTimeout(() => listeners.get(event)?.(payload), 5100)
          return silent()
        },
      }
    }

    // The number is the exact time of the result. After a dismissal at 5000 ms the bridge waits
    // another 500 ms for a late reward, so a reward at 5100 ms still counts and is reported at
    // 5500. A failure to show needs no such wait and is reported at once, at 5100. Loading and
    // initialisation are each given up after 30 seconds.
    it.each<[string, Partial<AdPlugin>, number, string]>([
      ['of a video closed early', hears('nothing'), 5500, 'dismissed_before_reward'],
      [
        'of a video whose reward arrived shortly after its end',
        hears('onRewardedVideoAdReward', REWARD),
        5500,
        'rewarded',
      ],
      [
        'of a video that the phone closed while the player was in another app',
        {
          showRewardVideoAd: () => {
            // No plugin event follows here, so the page becoming visible is the one sign that the
            // video is over. It gets the same 500 ms for a late reward.
            setTimeout(() => uncoverPage(), 5000)
            return silent()
          },
        },
        5500,
        'dismissed_before_reward',
      ],
      [
        'of a video that was not shown because the player had left the app',
        hears('onRewardedVideoAdFailedToShow', { code: 3, message: 'The ad can not be shown in the background.' }),
        5100,
        'show_failed',
      ],
      ['of loading a video', { prepareRewardVideoAd: silent }, 30_000, 'load_failed'],
      ['of the initialisation', { initialize: silent }, 30_000, 'unavailable'],
    ])('stops waiting for the end %s', async (_case, changes, ms, status) => {
      const onResult = vi.fn()
      void bridgeWith(pluginWith(changes).plugin).showRewardedAd().then(onResult)
      // Stopping one millisecond early proves that the bridge waits for the full time, and the
      // next step that it waits no longer.
      await vi.advanceTimersByTimeAsync(ms - 1)
      expect(onResult).not.toHaveBeenCalled()
      await vi.advanceTimersByTimeAsync(1)
      expect(onResult).toHaveBeenCalledWith(expect.objectContaining({ status }))
    })

    // A running video has no time limit, since a player may spend many minutes on the advertiser's
    // page. Both cases last beyond ten minutes, far more than the 30 seconds allowed for loading.
    it.each<[string, Partial<AdPlugin>, string]>([
      [
        'is paid even if the player followed its link and finished it later',
        hears('onRewardedVideoAdReward', REWARD),
        'rewarded',
      ],
      ['is over once the page receives a touch', { showRewardVideoAd: silent }, 'show_failed'],
    ])('a long video %s', async (_case, changes, status) => {
      const { showRewardVideoAd = silent } = changes
      // Delays the video of the case by 600 seconds. With `hears`, the dismissal then falls at
      // 605,000 ms and the reward at 605,100.
      const longVideo = async () => {
        await new Promise((resolve) => setTimeout(resolve, 600_000))
        return showRewardVideoAd()
      }
      const onResult = vi.fn()
      void bridgeWith(pluginWith({ ...changes, showRewardVideoAd: longVideo }).plugin)
        .showRewardedAd()
        .then(onResult)
      await vi.advanceTimersByTimeAsync(605_000)
      expect(onResult).not.toHaveBeenCalled()
      // A touch can reach the page only if no ad covers it. In the first case it comes between the
      // dismissal and the reward and must not cancel the payment; in the second it is the only
      // sign that the video has ended.
      window.dispatchEvent(new Event('pointerdown'))
      await vi.advanceTimersByTimeAsync(1000)
      expect(onResult).toHaveBeenCalledWith(expect.objectContaining({ status }))
    })
  })

  it('requests test ads of both kinds unless the build is marked as live', async () => {
    const requests = { prepareRewardVideoAd: vi.fn(async () => {}), prepareInterstitial: vi.fn(async () => {}) }
    // `pluginWith` has no methods for full-screen ads, so they are added here; otherwise the
    // second request could not be checked.
    const bridge = bridgeWith(pluginWith({ ...requests, showInterstitial: async () => {} }).plugin)
    await bridge.showRewardedAd()
    await bridge.showInterstitialAd()
    for (const request of Object.values(requests))
      expect(request).toHaveBeenCalledWith(expect.objectContaining({ isTesting: true }))
  })

  // The bridge must remember a successful setup, including the consent, and reuse it for later
  // ads. The same bridge is used twice, because a new one would start again.
  it('initialises the SDK only once', async () => {
    const { plugin, initialize } = pluginWith({ requestConsentInfo: async () => ({ status: 'OBTAINED' }) })
    const bridge = bridgeWith(plugin)
    await bridge.showRewardedAd()
    await bridge.showRewardedAd()
    expect(initialize).toHaveBeenCalledTimes(1)
  })

  // The answer that makes the bridge open the consent form. The second case below needs it to get
  // as far as the form that fails.
  const required = async () => ({ status: 'REQUIRED', isConsentFormAvailable: true })
  const rejectOffline = () => Promise.reject(new Error('offline'))
  it.each([
    ['whose query failed', { requestConsentInfo: rejectOffline }],
    ['whose form failed', { requestConsentInfo: required, showConsentForm: rejectOffline }],
  ])('shows no ad without consent, %s, and requests it again', async (_case, changes) => {
    const prepareRewardVideoAd = vi.fn(async () => {})
    const { plugin, initialize } = pluginWith({ ...changes, prepareRewardVideoAd })
    const bridge = bridgeWith(plugin)
    expect(await bridge.showRewardedAd()).toEqual({ status: 'load_failed', reason: 'offline' })
    expect(await bridge.showInterstitialAd()).toEqual({ status: 'load_failed', reason: 'offline' })
    // A failed setup must not be remembered, or one moment offline would block ads for as long as
    // the bridge exists. Each of the two attempts therefore initialises the plugin again.
    expect(initialize).toHaveBeenCalledTimes(2)
    expect(prepareRewardVideoAd).not.toHaveBeenCalled()
  })

  it('shows no ad and no consent form after the player has left the page', async () => {
    // Changes the address while a call of the plugin is still pending, as happens when a player
    // starts a match during loading.
    const openMatch = async () => window.history.replaceState(null, '', '/game')
    const show = vi.fn(async () => {})
    // Here the page changes while the ad loads, after the checks at the start have passed. The
    // bridge must look at the address again before it shows anything.
    const ads = {
      prepareRewardVideoAd: openMatch,
      showRewardVideoAd: show,
      prepareInterstitial: openMatch,
      showInterstitial: show,
    }
    // Here the page changes during the consent query, so the form must not open either. The form
    // shares the mock `show` with both ads, which lets one assertion at the end cover them.
    const lateConsent = async () => {
      await openMatch()
      return required()
    }
    for (const plugin of [ads, { ...ads, requestConsentInfo: lateConsent, showConsentForm: show }]) {
      const bridge = bridgeWith(pluginWith(plugin).plugin)
      // The first ad starts on the store page and loses it on the way. The full-screen ad then
      // starts on '/game', which already differs from the summary path it was given.
      window.history.replaceState(null, '', '/store')
      expect(await bridge.showRewardedAd()).toEqual({ status: 'load_failed', reason: 'page_left' })
      expect(await bridge.showInterstitialAd('/match-summary')).toEqual({ status: 'load_failed', reason: 'page_left' })
    }
    expect(show).not.toHaveBeenCalled()
  })

  it('calls no plugin in a browser', async () => {
    const { plugin, initialize } = pluginWith()
    // The plugin is passed in on purpose: the platform alone must decide, even when a plugin
    // exists.
    const bridge = bridgeWith(plugin, 'web')
    expect([await bridge.showRewardedAd(), await bridge.showInterstitialAd()]).toMatchObject([
      { status: 'bridge_off' },
      { status: 'bridge_off' },
    ])
    expect(initialize).not.toHaveBeenCalled()
  })
})

describe('full-screen ad after a match', () => {
  // The settings are refused to players without an account, and this reason leads to the guest
  // procedure. A network failure does not.
  const forbidden = { ok: false, reason: 'forbidden' }
  beforeEach(() => {
    localStorage.clear()
    // Nine matches are past the warmup, and no ad was served before, so the pacing rules allow one
    // after the next match. The result then depends on the server alone.
    saveInterstitialState({ ...EMPTY_INTERSTITIAL_STATE, lifetimeMatches: 9 })
    // `serveMatchEndInterstitial` gets its bridge itself, so the methods are replaced on the
    // prototype, which reaches any instance.
    vi.spyOn(AdMobBridge.prototype, 'isUsable').mockReturnValue(true)
    vi.spyOn(AdMobBridge.prototype, 'showInterstitialAd').mockResolvedValue({ status: 'shown' })
  })
  afterEach(() => {
    backend.refusal = undefined
    backend.serving = {}
    vi.restoreAllMocks()
  })

  // Without an answer no ad is shown, because nothing checks again later. The guest cases get
  // their answer from the second procedure, whose value `serving.guests` supplies.
  it.each([
    ['lets ads run', {}, undefined, 1],
    ['has stopped them', { kill_switch_global: true }, undefined, 0],
    ['excludes this player', { in_holdout: true }, undefined, 0],
    ['times out', {}, { ok: false, reason: 'network' }, 0],
    ['lets them run for guests', { guests: true }, forbidden, 1],
    ['has stopped them for guests', { guests: false }, forbidden, 0],
  ])('is shown only if the server %s', async (_case, serving, refusal, ads) => {
    backend.serving = serving
    backend.refusal = refusal
    serveMatchEndInterstitial('/match-summary')
    // The function returns before the server is asked. Waiting for one timer lets the chain of
    // resolved promises finish, so that a count of 0 means refused and not merely pending.
    await new Promise((resolve) => setTimeout(resolve, 0))
    expect(AdMobBridge.prototype.showInterstitialAd).toHaveBeenCalledTimes(ads)
  })
})

describe('offer of a rewarded ad', () => {
  beforeEach(() => {
    localStorage.clear()
    backend.funnel = []
    backend.serving = {}
    // The reply is read at the time of the call, so a test may set or change it after this point.
    // The reset also drops earlier calls and one-time responses.
    verify.mockReset().mockImplementation(async () => ({ data: backend.reply, error: null }))
    vi.spyOn(AdMobBridge.prototype, 'showRewardedAd').mockResolvedValue(WATCHED)
  })
  afterEach(() => {
    cleanup()
    vi.restoreAllMocks()
  })
  // Renders the hook as a signed-in player in the Android app, the state in which an ad can be
  // offered. The returned `result.current` follows later renders, so it must be read afresh after
  // each step.
  const offer = (changes: Partial<RewardedAdOptions> = {}) =>
    renderHook(() =>
      useRewardedAd({
        placementId: 'post_match_coin_boost',
        platformAndroidNative: true,
        identity: { kind: 'member', userId: 'ana' },
        ...changes,
      }),
    ).result

  // Neither a disabled offer nor one for a guest may count, as both would distort the operators'
  // statistics.
  it('counts an impression only while its button is visible', () => {
    offer({ enabled: false })
    offer({ identity: { kind: 'guest' } })
    expect(backend.funnel).toEqual([])
    offer()
    expect(backend.funnel).toEqual(['impression'])
  })

  it('shows that coins need an account, and in a browser that they need the app', () => {
    expect(offer({ identity: { kind: 'guest' } }).current.state.kind).toBe('needs_account')
    // The platform is tested before the account: signing in would not help a guest in a browser.
    expect(offer({ identity: { kind: 'guest' }, platformAndroidNative: false }).current.state.kind).toBe('native_only')
  })

  describe('after watching', () => {
    beforeEach(() => void vi.useFakeTimers())
    afterEach(() => void vi.useRealTimers())
    // Advances the fake clock inside `act`, so that React has applied the resulting updates before
    // the next assertion.
    const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
    // Two grants of six leave 4 for today. The reply has no cooldown; tests that need one add it.
    const grantedReply = { status: 'granted', coins_credited: 100, grants_today: 2, daily_cap: 6, coins_balance: 900 }

    it('credits the amount from the server, only once for two clicks, and is offered again after the cooldown', async () => {
      backend.reply = { ...grantedReply, cooldown_seconds_remaining: 480 }
      const onGranted = vi.fn()
      const result = offer({ onGranted })
      // Both clicks come before React renders again, so the second still sees the old state. The
      // protection must therefore not rely on the rendered state.
      act(() => {
        result.current.trigger()
        result.current.trigger()
      })
      // Lets the promises finish without moving the clock, so the granted message is still on
      // display.
      await pass(0)
      expect(result.current.state).toEqual({ kind: 'granted', coinsCredited: 100, remainingToday: 4 })
      expect(onGranted.mock.calls).toEqual([[{ coinsCredited: 100, coinsBalanceAfter: 900 }]])
      // After 10 seconds the message, held for 2.5 seconds, is gone. The cooldown runs from the
      // payout and not from the end of the message: 480 - 10 = 470.
      await pass(10_000)
      expect(result.current.state).toEqual({ kind: 'cooldown', cooldownSeconds: 470 })
      expect(offer().current.state, 'on a page opened meanwhile').toEqual({ kind: 'cooldown', cooldownSeconds: 470 })
      await pass(470_000)
      expect(result.current.state).toEqual({ kind: 'available', remainingToday: 4 })
    })

    it('is offered to another player on the same device', async () => {
      backend.reply = { ...grantedReply, grants_today: 1, daily_cap: 1 }
      const result = offer({ placementId: 'lobby_daily_chest' })
      act(() => result.current.trigger())
      await pass(2500)
      // The record of paid placements belongs to the player, unlike the record of full-screen ads,
      // which belongs to the device. Switching back must find the used limit of the first player
      // again.
      switchStorageNamespace('ben')
      const identity = { kind: 'member', userId: 'ben' } as const
      expect(offer({ placementId: 'lobby_daily_chest', identity }).current.state.kind).toBe('available')
      switchStorageNamespace(null)
      expect(offer({ placementId: 'lobby_daily_chest' }).current.state.kind).toBe('cap_reached')
    })

    it('is offered again at the time that its button names, even if the page stays open', async () => {
      // Four hours before midnight UTC, when the daily limit resets.
      vi.setSystemTime(new Date('2026-03-02T20:00Z'))
      backend.reply = { ...grantedReply, grants_today: 1, daily_cap: 1, cooldown_seconds_remaining: 0 }
      const result = offer({ placementId: 'lobby_daily_chest' })
      act(() => result.current.trigger())
      await pass(2500)
      // The label gives midnight UTC in the local time of the device, so the expected text is
      // formatted in the same way and the test passes in any time zone.
      const midnight = new Date('2026-03-03T00:00Z').toLocaleTimeString([], { hour: 'numeric', minute: '2-digit' })
      expect(rewardedAdCtaLabels(result.current.state).sub).toBe(`Next ad at ${midnight}`)
      // With the 2.5 seconds from before, the clock now stands just after midnight. The hook is
      // not rendered anew, so it has to update itself.
      await pass(4 * 3600_000)
      expect(result.current.state.kind).toBe('available')
    })

    it('is offered immediately if the server sends no cooldown, but this device shows no ad that it knows to be unpaid', async () => {
      backend.reply = grantedReply
      const result = offer()
      act(() => result.current.trigger())
      await pass(2500)
      expect(result.current.state).toEqual({ kind: 'available', remainingToday: 4 })
      // The server's missing cooldown makes the button available, but this device recorded the
      // payout seconds ago and applies its own cooldown. The state is read without waiting, so the
      // refusal comes before any request.
      act(() => result.current.trigger())
      expect(result.current.state.kind).toBe('cooldown')
    })
  })

  // A cooldown without a duration is shown as 300 seconds. A status that the app does not know
  // becomes a general failure, so the button does not stay stuck.
  it.each([
    [{ status: 'daily_cap_reached' }, { kind: 'cap_reached' }],
    [{ status: 'cooldown_active' }, { kind: 'cooldown', cooldownSeconds: 300 }],
    [{ status: 'killed' }, { kind: 'failed', reason: 'Unexpected response. Tap retry.' }],
  ])('shows the reason for no payout: %j', async (reply, state) => {
    backend.reply = reply
    const result = offer()
    act(() => result.current.trigger())
    await waitFor(() => expect(result.current.state).toEqual(state))
  })

  // The three ways to get no usable answer: the call rejects, it returns an error, or it returns
  // neither data nor error. In each the server may or may not have paid, so the watched ad must be
  // kept.
  it.each([
    ['was lost', async () => Promise.reject(new Error('offline')), 'Network glitch — try again.'],
    ['was an error', async () => ({ data: null, error: new Error('offline') }), 'Verification failed. Tap retry.'],
    ['was empty', async () => ({ data: null, error: null }), 'Verification returned no payload. Tap retry.'],
  ])('pays for the watched ad after the response %s, without showing another', async (_case, response, reason) => {
    // Only the first verification fails; the next one gets the normal reply.
    verify.mockImplementationOnce(response)
    backend.reply = { status: 'granted', coins_credited: 500, grants_today: 1, daily_cap: 1, coins_balance: 900 }
    const result = offer()
    act(() => result.current.trigger())
    await waitFor(() => expect(result.current.state).toEqual({ kind: 'failed', reason }))
    act(() => result.current.trigger())
    await waitFor(() => expect(result.current.state.kind).toBe('granted'))
    expect(AdMobBridge.prototype.showRewardedAd).toHaveBeenCalledTimes(1)
    // The repeated request must have the same body, including the transaction id, so that it still
    // refers to the same ad.
    expect(verify.mock.calls[1]).toEqual(verify.mock.calls[0])
  })

  it('pays for an ad that was watched before the app was closed, as soon as its button appears again', async () => {
    verify.mockRejectedValueOnce(new Error('offline'))
    backend.reply = { status: 'granted', coins_credited: 500, grants_today: 1, daily_cap: 1, coins_balance: 900 }
    const beforeClosing = offer()
    act(() => beforeClosing.current.trigger())
    await waitFor(() => expect(beforeClosing.current.state.kind).toBe('failed'))
    cleanup()
    // Discards the loaded modules, as closing the app would. The newly imported copy has no memory
    // of the ad, so finding it proves that it was stored on the device.
    vi.resetModules()
    const { unconfirmedAd } = await import('./verifyRewardedAd')
    expect(unconfirmedAd('ana', 'post_match_coin_boost')).toMatchObject({ transactionId: WATCHED.transactionId })

    const onGranted = vi.fn()
    // Nothing is clicked from here on: showing the button is enough to request the outstanding
    // payment.
    offer({ onGranted })
    await waitFor(() => expect(onGranted).toHaveBeenCalledTimes(1))
    expect(AdMobBridge.prototype.showRewardedAd).toHaveBeenCalledTimes(1)
    // The stored ad must be removed once it is paid, or it would be verified again instead of a
    // new ad being shown.
    expect(unconfirmedAd('ana', 'post_match_coin_boost')).toBeNull()
  })

  // An ad can be paid on a later day than it was watched. The server then reports 0 grants for
  // today, and the payment must not use up today's limit of 1.
  it.each([
    { day: 'this day', grants_today: 1, next: 'cap_reached' },
    { day: 'an earlier day', grants_today: 0, next: 'available' },
  ])('after the daily ad of $day was paid, the button is $next', async ({ grants_today, next }) => {
    backend.reply = { status: 'granted', coins_credited: 500, grants_today, daily_cap: 1, coins_balance: 900 }
    const onGranted = vi.fn()
    const result = offer({ placementId: 'lobby_daily_chest', onGranted })
    act(() => result.current.trigger())
    await waitFor(() => expect(onGranted).toHaveBeenCalled())
    // Removes the first button, so that the next one has to take its state from what was stored.
    cleanup()
    expect(offer({ placementId: 'lobby_daily_chest' }).current.state.kind).toBe(next)
  })

  // The last case turns off a different placement, which must not affect this one.
  it.each([
    [{ kill_switch_global: true }, 0],
    [{ kill_switch_per_placement: { post_match_coin_boost: true } }, 0],
    [{ in_holdout: true }, 0],
    [{ kill_switch_per_placement: { lobby_daily_chest: true } }, 1],
  ])('shows no ad that the operators have turned off: %j', async (serving, videos) => {
    // This reply can be seen only if a video was shown and then verified, which separates the
    // fourth case from the three that are refused beforehand.
    backend.reply = { status: 'daily_cap_reached' }
    backend.serving = serving
    const result = offer()
    act(() => result.current.trigger())
    const outcome = videos ? { kind: 'cap_reached' } : { kind: 'failed', reason: 'Ad unavailable right now.' }
    await waitFor(() => expect(result.current.state).toEqual(outcome))
    expect(AdMobBridge.prototype.showRewardedAd).toHaveBeenCalledTimes(videos)
  })
})
