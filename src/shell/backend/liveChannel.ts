import type { RealtimeChannel, RealtimeChannelOptions, SupabaseClient } from '@supabase/supabase-js'
import { keepConnected } from './keepConnected'

export type ChannelClient = Pick<SupabaseClient, 'channel' | 'realtime'>

export type ChannelSubscription = {
  name: string
  config?: RealtimeChannelOptions['config']
  /** Adds the listeners. Called each time the channel is opened, because a closed channel object cannot be used again. */
  listen: (channel: RealtimeChannel) => void
  /**
   * Called whenever the channel has connected and delivers changes. Earlier changes may have been missed, so load the
   * data again.
   */
  onJoined?: (channel: RealtimeChannel) => void
  /** Called when updates stop arriving, until the next `onJoined`. */
  onLost?: (thrown?: unknown) => void
}

/**
 * Row changes arrive only some seconds after the channel has connected. Hosted backends then send a `system` message. If
 * this message is lost, the channel counts as joined after this time.
 */
const ROW_CHANGES_TIMEOUT_MS = 10_000
const FIRST_PAUSE_MS = 1000
const MAX_PAUSE_MS = 60_000
/** If a channel closes sooner, the backend may have closed it because of its limits, so the next pause is longer. */
const STABLE_AFTER_MS = 60_000

/**
 * Subscribes to a channel. Hosted backends close channels, for example when the access token expires, which a hidden tab
 * does not renew. The channel is then opened again, until the returned function is called. Without a backend nothing
 * happens.
 */
export function subscribeToChannel(getClient: () => ChannelClient, subscription: ChannelSubscription): () => void {
  const stopping = new AbortController()
  keepOpen(getClient, subscription, stopping.signal).catch(() => {})
  return () => stopping.abort()
}

async function keepOpen(getClient: () => ChannelClient, subscription: ChannelSubscription, stopped: AbortSignal) {
  const client = await loadClient(getClient, stopped)
  if (!client) return
  const releaseName = await waitForName(client, subscription.name)
  let pauseMs = FIRST_PAUSE_MS
  while (!stopped.aborted) {
    const openedAt = Date.now()
    await openUntilClosed(client, subscription, stopped).catch((thrown) => subscription.onLost?.(thrown))
    if (Date.now() - openedAt > STABLE_AFTER_MS) pauseMs = FIRST_PAUSE_MS
    // The pauses differ, so that not all players reconnect at the same moment.
    await pause(pauseMs * (0.5 + Math.random()), stopped)
    pauseMs = Math.min(pauseMs * 2, MAX_PAUSE_MS)
  }
  releaseName()
}

/** Waits until the client has loaded, because channel methods are synchronous. Repeats a failed download. */
async function loadClient(getClient: () => ChannelClient, stopped: AbortSignal): Promise<ChannelClient | undefined> {
  while (!stopped.aborted) {
    const loadingClient = getClient()
    try {
      return await loadingClient
    } catch {
      await pause(MAX_PAUSE_MS, stopped)
    }
  }
  return undefined
}

/**
 * The client allows only one open channel per name. A second subscription to the same name therefore starts only after
 * the first one has ended.
 */
const nameQueues = new WeakMap<ChannelClient, Map<string, Promise<void>>>()

async function waitForName(client: ChannelClient, name: string): Promise<() => void> {
  const queue = nameQueues.get(client) ?? new Map<string, Promise<void>>()
  nameQueues.set(client, queue)
  const previousUser = queue.get(name)
  let release = () => {}
  const turn = new Promise<void>((resolve) => {
    release = resolve
  })
  queue.set(name, turn)
  await previousUser
  return () => {
    if (queue.get(name) === turn) queue.delete(name)
    release()
  }
}

async function openUntilClosed(client: ChannelClient, subscription: ChannelSubscription, stopped: AbortSignal) {
  await renewToken(client)
  if (stopped.aborted) return
  const { name, config = {}, listen, onJoined, onLost } = subscription
  const channel = client.channel(name, { config })
  keepConnected(client.realtime)
  let joinTimer: ReturnType<typeof setTimeout> | undefined
  const reportJoined = () => {
    clearTimeout(joinTimer)
    if (!stopped.aborted) onJoined?.(channel)
  }
  await new Promise<void>((resolve) => {
    stopped.addEventListener('abort', () => resolve(), { once: true })
    listen(channel)
    channel.on('system', {}, ({ extension, status }) => {
      if (extension === 'postgres_changes' && status === 'ok') reportJoined()
    })
    channel.subscribe((status) => {
      clearTimeout(joinTimer)
      if (stopped.aborted) return
      if (status !== 'SUBSCRIBED') onLost?.()
      else if (channel.bindings.postgres_changes?.length) joinTimer = setTimeout(reportJoined, ROW_CHANGES_TIMEOUT_MS)
      else reportJoined()
      if (status === 'CLOSED') resolve()
    })
  })
  clearTimeout(joinTimer)
  // `removeChannel` would also close the connection after the last channel, which breaks a channel that is opened at the
  // same time.
  if (stopped.aborted) await channel.unsubscribe()
}

/** Makes the client use the current access token, renewed if necessary. The backend refuses an expired one. */
async function renewToken({ realtime }: ChannelClient) {
  try {
    await realtime.setAuth()
  } catch {
    // The former token may still be valid.
  }
}

function pause(ms: number, stopped: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    if (stopped.aborted) return resolve()
    const timer = setTimeout(resolve, ms)
    stopped.addEventListener(
      'abort',
      () => {
        clearTimeout(timer)
        resolve()
      },
      { once: true },
    )
  })
}
