import { logVoice, wordsOf } from './voiceLog'
import type { VoiceSeat } from './voiceSettings'

const HOST_ID = 'voice-remote-audio-host'

function audioHost(): HTMLElement {
  const existing = document.getElementById(HOST_ID)
  if (existing) return existing
  const host = document.createElement('div')
  host.id = HOST_ID
  host.ariaHidden = 'true'
  Object.assign(host.style, { position: 'fixed', width: '1px', height: '1px', overflow: 'hidden', opacity: '0' })
  document.body.append(host)
  return host
}

/** Lets the others be heard. */
export function createRemoteVoices() {
  const players = new Map<VoiceSeat, HTMLAudioElement>()
  const muted = new Set<VoiceSeat>()
  /** Browsers play nothing on a page that nobody has touched yet. */
  const blocked = new Set<HTMLAudioElement>()

  async function play(seat: VoiceSeat, audio: HTMLAudioElement): Promise<void> {
    try {
      await audio.play()
      blocked.delete(audio)
      logVoice('ontrack:play(ok)', { seat })
    } catch (error) {
      if (players.get(seat) !== audio) return
      blocked.add(audio)
      logVoice('ontrack:play(blocked)', { seat, error: wordsOf(error) })
    }
  }

  function forget(seat: VoiceSeat): void {
    const audio = players.get(seat)
    if (!audio) return
    players.delete(seat)
    blocked.delete(audio)
    audio.srcObject = null
    audio.remove()
    if (players.size === 0) document.getElementById(HOST_ID)?.remove()
  }

  return {
    hear(seat: VoiceSeat, stream: MediaStream): void {
      forget(seat)
      const audio = document.createElement('audio')
      audio.dataset.voicePeerSeat = seat
      audio.autoplay = true
      audio.muted = muted.has(seat)
      audio.srcObject = stream
      players.set(seat, audio)
      audioHost().append(audio)
      void play(seat, audio)
    },
    mute(seat: VoiceSeat, isMuted: boolean): void {
      if (isMuted) muted.add(seat)
      else muted.delete(seat)
      const audio = players.get(seat)
      if (audio) audio.muted = isMuted
    },
    /** Starts the voices that the browser holds back until the player touches the page. */
    playBlocked(): void {
      for (const [seat, audio] of players) if (blocked.has(audio)) void play(seat, audio)
    },
    forget,
  }
}
