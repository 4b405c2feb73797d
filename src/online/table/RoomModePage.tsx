/*
 * Lays out a full page under a header that carries the title, the room code, the connection state
 * and optional extra labels. The caller passes the connection label ready-made, and its tone is
 * translated here into a tone of the chip.
 */
import type { ReactNode } from 'react'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import type { connectionLabel } from '../socket/connectionStatus'
import './RoomModePage.css'

export type ConnectionLabel = ReturnType<typeof connectionLabel>

interface RoomModePageProps {
  title: string
  titleTestId?: string
  roomId: string
  connection: ConnectionLabel
  /** Additional labels in the page's header. */
  facts?: ReactNode
  children: ReactNode
}

/**
 * Indexed by the tone of the connection label. A neutral connection gives undefined, so its chip
 * gets no tone at all.
 */
const TONES = { connected: 'good', neutral: undefined, warn: 'danger' } as const

/** The layout of all pages that are shown instead of the table, for example after an error. */
export function RoomModePage({ title, titleTestId, roomId, connection, facts, children }: RoomModePageProps) {
  return (
    <main className="room-mode t-premium-shell">
      <header className="room-mode-head">
        <Eyebrow>Private match</Eyebrow>
        <h1 className="v-hero-title" data-testid={titleTestId}>
          {title}
        </h1>
        <Chip tone="gold" data-testid="gprm-room-code">
          {roomId.toUpperCase()}
        </Chip>
        <Chip tone={TONES[connection.tone]} data-testid="gprm-connection-pill">
          {connection.text}
        </Chip>
        {facts}
      </header>
      {children}
    </main>
  )
}
