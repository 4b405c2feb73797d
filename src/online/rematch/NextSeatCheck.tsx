import { useEffect } from 'react'
import { useReservedSeat } from '../room/useReservedSeat'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'

interface NextSeatCheckProps {
  /** The code of the rematch. */
  roomId: string
  onResult: (hasSeat: boolean) => void
}

/**
 * Checks whether the player already sits in the rematch, on another page or device. It has its own connection, because
 * the table's page renders every snapshot that its socket receives.
 */
export function NextSeatCheck({ roomId, onResult }: NextSeatCheckProps) {
  const socket = useGameSocket({ autoConnect: true })
  useAutoReconnect(socket)
  const { kind } = useReservedSeat(socket, { roomId })
  const hasSeat = kind === 'playing' || kind === 'rematch-vote'
  useEffect(() => onResult(hasSeat), [hasSeat, onResult])
  return null
}
