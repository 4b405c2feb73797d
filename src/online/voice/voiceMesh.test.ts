/*
 * Runs several players' pages in one process and checks how their voice meshes call, answer,
 * redial and hang up. Each page has a real mesh, whose signals go straight to the mesh of the
 * addressed page, while a fake connection replaces the browser's. Reports and signals are
 * collected in shared maps and lists, which are reset after each test. Time is faked, so redials
 * happen only when a test advances it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { RoomVoiceSignal } from '../../engine/wire/serverFrames'
import { createVoiceMesh, REDIAL_MS, type VoiceMesh } from './voiceMesh'
import type { VoiceSeat } from './voiceSettings'

const connections: FakeConnection[] = []

/**
 * A fake `RTCPeerConnection`. Two connections count as connected when each has received the description of the other.
 */
class FakeConnection {
  /**
   * The first connection gets 1, because push returns the new length. The number keeps offers
   * distinct: with equal texts, a page would take a new call for a repeated offer and resend its
   * old answer.
   */
  readonly number = connections.push(this)
  connectionState = 'new'
  localDescription: { sdp: string } | null = null
  onconnectionstatechange: (() => void) | null = null
  private remote: string | null = null
  /**
   * Starts as recvonly, so an answer says sendrecv only if the page changes the direction. The
   * null transport makes the peer skip its transport listeners.
   */
  private readonly line = { direction: 'recvonly', sender: { transport: null, replaceTrack: async () => {} } }

  addTransceiver = (_kind: string, { direction }: { direction: string }) => Object.assign(this.line, { direction })
  getTransceivers = () => [this.line]
  async setRemoteDescription({ sdp }: { sdp: string }) {
    this.remote = sdp
    this.meet()
  }
  async setLocalDescription() {
    this.localDescription = { sdp: `m=audio ${this.number} ${this.line.direction}` }
    this.meet()
  }
  private meet() {
    if (this.remote && this.localDescription) this.become('connected')
  }
  /**
   * A prototype method, not an arrow field, so that a spy can replace it for all connections at
   * once.
   */
  become(state: string) {
    this.connectionState = state
    this.onconnectionstatechange?.()
  }
  getStats = async () => new Map(callStats.entries())
  close() {
    this.connectionState = 'closed'
  }
}

const pages = new Map<VoiceSeat, VoiceMesh>()
const status = new Map<string, string>()
const relayed = new Map<string, boolean>()
/** What the browser reports about the path of a call. */
let callStats: object[] = []
let sentSignals: string[] = []

function openPage(selfSeat: VoiceSeat, otherSeats: VoiceSeat[]): VoiceMesh {
  const mesh = createVoiceMesh({
    selfSeat,
    iceServers: () => [],
    send(toPlayerId, voiceKind, voicePayload) {
      sentSignals.push(`${selfSeat} ${voiceKind} ${toPlayerId} ${voicePayload}`)
      const signal: RoomVoiceSignal = {
        seq: 1,
        fromPlayerId: selfSeat,
        toPlayerId,
        voiceKind,
        voicePayload,
        sentAt: '',
      }
      // Delivers within the same call. A signal to a page that is not open is lost, yet the sender
      // is told true.
      pages.get(toPlayerId)?.handleSignal(signal)
      return true
    },
    onStatus: (seat, state) => status.set(`${selfSeat}-${seat}`, state),
    onRelayed: (seat, isRelayed) => relayed.set(`${selfSeat}-${seat}`, isRelayed),
    onVoice: () => {},
    onHungUp: () => {},
  })
  // Must precede connectTo, which may send the ready signal at once. The other page can repeat its
  // offer within that same call, and the offer would be lost if this page were not registered yet.
  pages.set(selfSeat, mesh)
  mesh.connectTo(otherSeats)
  return mesh
}

/**
 * Lets pending promises settle, but is too short for a redial.
 */
const waitBriefly = () => vi.advanceTimersByTimeAsync(1)
const waitForRedial = () => vi.advanceTimersByTimeAsync(REDIAL_MS)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('window', {})
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.stubGlobal('RTCPeerConnection', FakeConnection)
})
afterEach(() => {
  // Must run before the real timers return, because the redial intervals belong to the fake clock.
  for (const page of pages.values()) page.close()
  pages.clear()
  status.clear()
  relayed.clear()
  callStats = []
  connections.length = 0
  sentSignals = []
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('the lower seat calls and the higher one accepts, so that both can hear each other', async () => {
  openPage('P3', ['P1', 'P2', 'P4'])
  openPage('P4', ['P1', 'P2', 'P3'])
  await waitBriefly()
  const descriptions = sentSignals.filter((signal) => !signal.includes(' ice '))
  expect(descriptions).toHaveLength(2)
  expect(descriptions[0]).toMatch(/^P3 offer P4 .*sendrecv$/)
  expect(descriptions[1]).toMatch(/^P4 answer P3 .*sendrecv$/)
  expect([status.get('P3-P4'), status.get('P4-P3')]).toEqual(['connected', 'connected'])
})

/**
 * Lists a relayed and a direct pair every time, so the mere presence of a relay candidate proves
 * nothing. The pair in use is named by the transport or by the mark on the direct pair.
 */
const path = (pairId: string, mark = {}) => [
  { id: 'own', type: 'local-candidate', candidateType: 'relay' },
  { id: 'host', type: 'local-candidate', candidateType: 'host' },
  { id: 'other', type: 'remote-candidate', candidateType: 'srflx' },
  { id: 'relayed', type: 'candidate-pair', localCandidateId: 'own', remoteCandidateId: 'other' },
  { id: 'direct', type: 'candidate-pair', localCandidateId: 'host', remoteCandidateId: 'other', ...mark },
  { id: 't', type: 'transport', selectedCandidatePairId: pairId },
]

test.each([
  ['a relay', path('relayed'), true],
  ['the direct path, beside an unused relay', path('direct'), false],
  ['the direct path, in Firefox', path('', { selected: true }), false],
])('a call uses %s', async (_, stats, isRelayed) => {
  callStats = stats
  openPage('P1', ['P2'])
  openPage('P2', ['P1'])
  await waitForRedial()
  expect(relayed.get('P1-P2')).toBe(isRelayed)
})

test('an offer is repeated unchanged until the other page is open', async () => {
  openPage('P1', ['P2'])
  await waitForRedial()
  await waitForRedial()
  expect(new Set(sentSignals).size).toBe(1)
  expect(sentSignals).toHaveLength(3)
  // The other player is absent, so the status is not "connecting".
  expect(status.get('P1-P2')).toBe('closed')
  openPage('P2', ['P1'])
  await waitForRedial()
  expect(status.get('P1-P2')).toBe('connected')
})

test('an offer to a player without voice chat is soon repeated less often, but at once when voice chat is switched on', async () => {
  openPage('P1', ['P2'])
  // Makes 200 redials. The offer is sent once at first, on repetitions 1 to 10, and then on 20, 30
  // and so on up to 200: 1 + 10 + 19 = 30 signals.
  for (let seconds = 0; seconds < 600; seconds += 3) await waitForRedial()
  expect(sentSignals.length).toBeLessThan(40)
  openPage('P2', ['P1'])
  await waitBriefly()
  expect(status.get('P1-P2')).toBe('connected')
})

test('a lost answer is sent again, and a duplicate one is ignored', async () => {
  const caller = openPage('P1', ['P2'])
  // P1 can still send offers, but the answers to it are lost until its entry is restored.
  pages.delete('P1')
  openPage('P2', ['P1'])
  await waitForRedial()
  pages.set('P1', caller)
  await waitForRedial()
  expect(status.get('P1-P2')).toBe('connected')
  expect(connections).toHaveLength(2)
  expect(new Set(sentSignals.filter((state) => state.includes('answer'))).size).toBe(1)
})

test('a call that failed is replaced by a new one', async () => {
  openPage('P1', ['P2'])
  openPage('P2', ['P1'])
  await waitForRedial()
  for (const connection of [...connections]) connection.become('failed')
  expect(status.get('P1-P2')).toBe('failed')
  // Only P1, the lower seat, dials again. P2 keeps its failed peer until the new offer arrives.
  await waitForRedial()
  expect([status.get('P1-P2'), status.get('P2-P1')]).toEqual(['connected', 'connected'])
  expect(connections.map(({ connectionState }) => connectionState)).toEqual([
    'closed',
    'closed',
    'connected',
    'connected',
  ])
})

test('a call between networks that do not reach each other is tried again, although the browser reports no failure', async () => {
  const meet = vi.spyOn(FakeConnection.prototype, 'become').mockImplementation(() => {})
  openPage('P1', ['P2'])
  openPage('P2', ['P1'])
  await waitForRedial()
  expect([...status.values()]).not.toContain('connected')
  // The friend changes to another network.
  meet.mockRestore()
  // The old connections stay new, since their descriptions were exchanged while the spy was
  // active. The redial at 21 s is the first one past the limit of 20 s and marks the call as lost,
  // and the one at 24 s starts a new call.
  for (let seconds = 0; seconds < 30; seconds += 3) await waitForRedial()
  expect([status.get('P1-P2'), status.get('P2-P1')]).toEqual(['connected', 'connected'])
})

test('the call with a player who leaves is closed, and signals of unknown seats are ignored', async () => {
  const mesh = openPage('P2', ['P3'])
  await waitBriefly()
  mesh.connectTo([])
  expect(status.get('P2-P3')).toBe('closed')
  const signal = { seq: 1, voiceKind: 'offer', voicePayload: 'm=audio', sentAt: '' } as const
  for (const toPlayerId of ['P2', 'P3']) mesh.handleSignal({ ...signal, fromPlayerId: 'P1', toPlayerId })
  expect(connections).toHaveLength(1)
})

test('a player who keeps calling is limited, and cannot block the calls of the others', async () => {
  const mesh = openPage('P2', ['P1', 'P3'])
  const offer = { seq: 1, fromPlayerId: 'P1', toPlayerId: 'P2', voiceKind: 'offer', sentAt: '' } as const
  // All offers arrive at the same instant, so the first is accepted and the other 99 fall within
  // the minimum interval of 2000 ms. Their texts differ, so none counts as a repetition.
  for (let n = 0; n < 100; n += 1) mesh.handleSignal({ ...offer, voicePayload: `m=audio ${n}` })
  expect(connections).toHaveLength(2)
  openPage('P3', ['P2'])
  await waitForRedial()
  expect(status.get('P2-P3')).toBe('connected')
  // The redial wait of 3000 ms has outlasted that interval, so P1 may call again.
  mesh.handleSignal({ ...offer, voicePayload: 'm=audio again' })
  await waitBriefly()
  expect(status.get('P2-P1')).toBe('connected')
})
