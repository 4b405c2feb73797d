import { authStore } from '../../accounts/session/authStore'
import { createStore } from '../../shell/hooks/store'
import { loadProgressionState, saveProgressionState, subscribeToProgression } from '../progression/progressionRecord'
import { applyWallet } from '../progression/walletCoinSync'
import { areBalancesOutdated, notifyOtherTabs, subscribeToAccountChanges } from './accountChanges'
import { fetchSignedInWallet } from './fetchSignedInWallet'
import { guestWalletRecord, readGuestWallet, storeStarterGrant, unmergedGuestCoins } from './guestWallet'
import {
  areBalancesKnown,
  emptyWallet,
  UNKNOWN_WALLET,
  type WalletBalances,
  type WalletSnapshot,
} from './walletSnapshot'

/** A wallet that all components share. */
export type SharedWallet = {
  read(): WalletSnapshot
  subscribe(listener: () => void): () => void
  /** Reloads the balances. If several requests overlap, the latest one counts. */
  sync(): void
  /** Applies balances from the response of another procedure. */
  applyServerWallet(balances: Partial<WalletBalances>): void
}

const noop = () => {}

const noWallet: SharedWallet = {
  read: () => UNKNOWN_WALLET,
  subscribe: () => noop,
  sync: noop,
  applyServerWallet: noop,
}

/**
 * Creates a guest's wallet, whose balance is stored in the device's progression record. Coins granted to the guest are
 * added to this balance once.
 */
function createGuestWallet(guestId: string): SharedWallet {
  let lastRecords: readonly unknown[] = []
  let snapshot = UNKNOWN_WALLET
  return {
    read() {
      const state = loadProgressionState()
      const stored = guestWalletRecord.read()
      if (stored !== lastRecords[0] || state !== lastRecords[1]) {
        lastRecords = [stored, state]
        const { snapshot: guestSnapshot } = readGuestWallet(guestId)
        const coins = state.velmoraCoins + unmergedGuestCoins(guestId, state.joinedGuestCoins)
        snapshot = { ...guestSnapshot, wallet: { ...guestSnapshot.wallet, coins, xp: state.xp } }
      }
      return snapshot
    },
    subscribe(listener) {
      const stops = [guestWalletRecord.subscribe(listener), subscribeToProgression(listener)]
      return () => {
        for (const stop of stops) stop()
      }
    },
    sync() {
      storeStarterGrant(guestId)
      const state = loadProgressionState()
      const coins = unmergedGuestCoins(guestId, state.joinedGuestCoins)
      if (coins === 0) return
      const { velmoraCoins, joinedGuestCoins } = state
      saveProgressionState({
        ...state,
        velmoraCoins: velmoraCoins + coins,
        joinedGuestCoins: joinedGuestCoins + coins,
      })
    },
    applyServerWallet: noop,
  }
}

function createSignedInWallet(userId: string): SharedWallet {
  const subjectId = `signed:${userId}`
  const store = createStore<WalletSnapshot>({
    ...UNKNOWN_WALLET,
    wallet: emptyWallet(subjectId),
    durability: 'signed-loading',
    subjectId,
  })
  const { read, patch: changeSnapshot } = store
  let latestRequest = 0

  /** Loads the balances. With `isBackgroundCheck`, the current balances stay visible until the response arrives. */
  async function send(isBackgroundCheck = false) {
    const requestNumber = ++latestRequest
    // If another player has signed in since, the backend would return that player's balances.
    const { user } = authStore.getSnapshot()
    if (user && user.id !== userId) return
    const requestedAtMs = Date.now()
    const keepsBalances = isBackgroundCheck && read().durability === 'signed-server'
    if (!keepsBalances) changeSnapshot({ durability: 'signed-loading', errorMessage: null })
    const result = await fetchSignedInWallet()
    // The server reports the starter grant in a single response. The report is used even if a later request has
    // started.
    if (result.ok && result.grantAppliedNow) changeSnapshot({ grantAppliedThisSession: true })
    if (requestNumber !== latestRequest) return
    // If a background check fails, the current balances stay visible.
    if (!result.ok)
      return keepsBalances
        ? undefined
        : changeSnapshot({ durability: 'signed-error', errorMessage: result.errorMessage })
    if (isCurrentPlayer() && areBalancesOutdated(requestedAtMs)) return reload()
    changeSnapshot({
      wallet: { userId: subjectId, ...result.balances },
      durability: 'signed-server',
      grantApplied: result.grantApplied,
      updatedAtMs: Date.now(),
    })
    updateDevice(requestedAtMs)
  }

  const isCurrentPlayer = () => authStore.getSnapshot().user?.id === userId

  /** Applies the balances to the device's records and to other tabs, unless another player has signed in meanwhile. */
  function updateDevice(requestedAtMs: number) {
    if (!isCurrentPlayer()) return
    applyWallet(read().wallet)
    notifyOtherTabs(read().wallet, requestedAtMs)
  }
  const reload = () => void send(true)
  let subscribers = 0
  let stopReloading = noop

  return {
    read,
    subscribe(listener) {
      const unsubscribe = store.subscribe(listener)
      if (subscribers === 0) stopReloading = subscribeToAccountChanges(reload)
      subscribers += 1
      return () => {
        unsubscribe()
        subscribers -= 1
        if (subscribers === 0) stopReloading()
      }
    },
    sync: () => void send(),
    applyServerWallet({ coins, gems, xp, trophies }) {
      const { wallet } = read()
      const wasKnown = areBalancesKnown(read())
      changeSnapshot({
        wallet: {
          userId: subjectId,
          coins: coins ?? wallet.coins,
          gems: gems ?? wallet.gems,
          xp: xp ?? wallet.xp,
          trophies: trophies ?? wallet.trophies,
        },
        durability: 'signed-server',
        grantApplied: true,
        updatedAtMs: Date.now(),
        errorMessage: null,
      })
      if (wasKnown) updateDevice(Date.now())
      // Responses to earlier requests may not contain this change yet. They are ignored after a new request.
      reload()
    },
  }
}

const wallets = new Map<string, SharedWallet>()

function getOrCreateWallet(subjectId: string, create: () => SharedWallet): SharedWallet {
  const wallet = wallets.get(subjectId) ?? create()
  wallets.set(subjectId, wallet)
  return wallet
}

/** Returns the signed-in player's wallet, else the guest's, else an empty one. */
export function sharedWallet(userId: string | null, guestId: string | null): SharedWallet {
  if (userId) return getOrCreateWallet(`signed:${userId}`, () => createSignedInWallet(userId))
  if (guestId) return getOrCreateWallet(`guest:${guestId}`, () => createGuestWallet(guestId))
  return noWallet
}

/** Reloads the wallet of a signed-in player, for example after a payment. */
export function refreshSignedInWallet(userId: string): void {
  wallets.get(`signed:${userId}`)?.sync()
}
