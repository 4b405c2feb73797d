import * as v from 'valibot'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { UNMUTED_SEATS, VOICE_SEATS, type VoiceSeat } from './voiceSettings'

const isMuted = v.boolean()
const schema = v.object({
  roomId: v.string(),
  /** True if voice chat is on with everybody at the table. */
  isOn: v.fallback(v.boolean(), false),
  /** Players with whom voice chat was on in the previous match. It stays on with them, also if `isOn` is false. */
  friendSeats: v.fallback(v.array(v.picklist(VOICE_SEATS)), []),
  peerMuted: v.fallback(v.object({ P1: isMuted, P2: isMuted, P3: isMuted, P4: isMuted }), UNMUTED_SEATS),
})

type VoiceChoices = v.InferOutput<typeof schema>

const newChoices = (roomId: string): VoiceChoices => ({
  roomId,
  isOn: false,
  friendSeats: [],
  peerMuted: UNMUTED_SEATS,
})

/**
 * What the player has chosen at the most recent table: with whom voice chat is on, and the muted seats. Shared by all
 * pages of this device.
 */
const voiceChoices = createLocalRecord<VoiceChoices>({
  key: 'velmora304.voice.muted.v1',
  schema,
  initial: () => newChoices(''),
})

const choicesAt = (roomId: string, saved: VoiceChoices) => (saved.roomId === roomId ? saved : newChoices(roomId))

const isOnWith = ({ isOn, friendSeats }: VoiceChoices, seat: VoiceSeat) => isOn || friendSeats.includes(seat)

/** True if the player has switched on voice chat at this table, also before a reload of the page. */
export function isVoiceOn(roomId: string): boolean {
  const { isOn, friendSeats } = choicesAt(roomId, voiceChoices.read())
  return isOn || friendSeats.length > 0
}

/** Returns the players with whom voice chat is on. */
export function voicePartners(roomId: string, otherSeats: readonly VoiceSeat[]): readonly VoiceSeat[] {
  const choices = choicesAt(roomId, voiceChoices.read())
  return otherSeats.filter((seat) => isOnWith(choices, seat))
}

/** Switches voice chat on with everybody at the table. */
export function saveVoiceOn(roomId: string): void {
  const choices = choicesAt(roomId, voiceChoices.read())
  if (!choices.isOn) voiceChoices.write({ ...choices, isOn: true })
}

/** Switches voice chat off, so that it does not continue in the rematch either. */
export function saveVoiceOff(roomId: string): void {
  if (isVoiceOn(roomId)) voiceChoices.update((saved) => ({ ...saved, isOn: false, friendSeats: [] }))
}

/**
 * Applies the choices of the previous match to the same players in its rematch. Newcomers stay disconnected until the
 * player switches on voice chat at this table.
 */
export function continueVoiceChoices(
  { roomId, players }: Pick<RoomPublicSnapshot, 'roomId' | 'players'>,
  selfSeat: VoiceSeat,
): void {
  const saved = voiceChoices.read()
  const previousRoom = players.find(({ playerId }) => playerId === selfSeat)?.previousSeat?.roomId
  if (saved.roomId !== previousRoom) return
  const choices = { ...newChoices(roomId), peerMuted: { ...UNMUTED_SEATS } }
  for (const { playerId, previousSeat } of players) {
    if (playerId === selfSeat || previousSeat?.roomId !== previousRoom) continue
    choices.peerMuted[playerId] = saved.peerMuted[previousSeat.playerId]
    if (isOnWith(saved, previousSeat.playerId)) choices.friendSeats.push(playerId)
  }
  voiceChoices.write(choices)
}

export function usePeerMuted(roomId: string) {
  const saved = useLocalRecord(voiceChoices)
  return {
    peerMuted: saved.roomId === roomId ? saved.peerMuted : UNMUTED_SEATS,
    setPeerMuted(seat: VoiceSeat, isMuted: boolean): void {
      voiceChoices.update((saved) => {
        const choices = choicesAt(roomId, saved)
        return { ...choices, peerMuted: { ...choices.peerMuted, [seat]: isMuted } }
      })
    },
  }
}
