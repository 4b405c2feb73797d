/*
 * Plays each seat's stream through its own audio element, kept in one hidden host element on the
 * page. `players` holds the current element of each seat, and `peerMuted` holds the latest mute
 * settings, so that a voice that starts later takes them over.
 */
import { errorText, logVoice } from './voiceLog'
import { type MutedSeats, UNMUTED_SEATS, type VoiceSeat } from './voiceSettings'

const HOST_ID = 'voice-remote-audio-host'

function audioHost(): HTMLElement {
  const existingHost = document.getElementById(HOST_ID)
  if (existingHost) return existingHost
  const host = document.createElement('div')
  host.id = HOST_ID
  host.ariaHidden = 'true'
  Object.assign(host.style, { position: 'fixed', width: '1px', height: '1px', overflow: 'hidden', opacity: '0' })
  document.body.append(host)
  return host
}

/** Plays the voices of the other players. */
export function createRemoteVoices() {
  const players = new Map<VoiceSeat, HTMLAudioElement>()
  let peerMuted = UNMUTED_SEATS

  async function play(seat: VoiceSeat, audio: HTMLAudioElement): Promise<void> {
    try {
      await audio.play()
      logVoice('ontrack:play(ok)', { seat })
    } catch (error) {
      // The element was forgotten or replaced while `play()` was pending, so its failure says
      // nothing about the current voice.
      if (players.get(seat) !== audio) return
      logVoice('ontrack:play(blocked)', { seat, error: errorText(error) })
    }
  }

  function forget(seat: VoiceSeat): void {
    const audio = players.get(seat)
    if (!audio) return
    players.delete(seat)
    // Detaches the stream from the element without stopping its tracks.
    audio.srcObject = null
    audio.remove()
    if (players.size === 0) document.getElementById(HOST_ID)?.remove()
  }

  return {
    playFor(seat: VoiceSeat, stream: MediaStream): void {
      // This may also remove the host element along with the last player, so `audioHost()` is
      // called only afterwards and creates it again if needed.
      forget(seat)
      const audio = document.createElement('audio')
      audio.dataset.voicePeerSeat = seat
      audio.autoplay = true
      audio.muted = peerMuted[seat]
      audio.srcObject = stream
      players.set(seat, audio)
      audioHost().append(audio)
      void play(seat, audio)
    },
    mute(seats: MutedSeats): void {
      peerMuted = seats
      for (const [seat, audio] of players) audio.muted = peerMuted[seat]
    },
    /**
     * Starts paused voices again. Browsers block audio until the player has touched the page, and pause it during a
     * phone call.
     */
    playStopped(): void {
      for (const [seat, audio] of players) if (audio.paused) void play(seat, audio)
    },
    forget,
  }
}
