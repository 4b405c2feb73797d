import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { type PlayerProfileSeat, PlayerProfileSheet } from '../../accounts/profile/PlayerProfileSheet'

const PROOF_PEEK_SEAT: PlayerProfileSeat = Object.freeze({
  seatId: 'P2',
  displayName: 'Tovan',
  avatarUrl: null,
  initial: 'T',
  team: 'B',
  isDealer: false,
  isLeader: false,
  isLocalPlayer: false,
  isBot: false,
  botTier: null,
  authUserId: null,
})

/** A test page that shows a player's profile with the mute button, without a table. */
export function ProofPeekMute() {
  const [query] = useSearchParams()
  const [isMuted, setIsMuted] = useState(query.get('muted') === 'true')
  return (
    <main className="v-body" data-testid="proof-peek-mute-root">
      <h1 className="v-heading">Pass 52 · Peek-sheet voice-mute toggle</h1>
      <p className="v-note" data-testid="proof-peek-mute-state">
        Static proof mount · state = {isMuted ? 'MUTED' : 'UNMUTED'}
      </p>
      <PlayerProfileSheet
        seat={PROOF_PEEK_SEAT}
        onClose={() => {}}
        voiceMuteEnabled
        voiceMuted={isMuted}
        onToggleVoiceMute={() => setIsMuted(!isMuted)}
      />
    </main>
  )
}
