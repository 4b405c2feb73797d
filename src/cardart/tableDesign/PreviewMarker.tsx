import type { PreviewTeam } from './previewPlayers'
import './PreviewMarker.css'

const MARKER_SYMBOLS = { dealer: 'D', leader: '★' } as const

/** A badge next to an avatar that marks the dealer or the leader of the trick. */
export function PreviewMarker({ kind }: { kind: keyof typeof MARKER_SYMBOLS }) {
  return (
    <span className="vp-marker" data-kind={kind}>
      {MARKER_SYMBOLS[kind]}
    </span>
  )
}

export function PreviewTeamTag({ team }: { team: PreviewTeam }) {
  return (
    <span className="vp-tag" data-team={team}>
      Team {team}
    </span>
  )
}
