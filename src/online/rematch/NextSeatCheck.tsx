import { useEffect } from 'react'
import { useReservedSeat } from '../room/useReservedSeat'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'

interface NextSeatCheckProps {
  /** The room code of the rematch. */
  roomId: string
  onResult: (hasSeat: boolean) => void
}

/**
 * Checks whether the player already has a seat in the rematch, on another page or device. Uses a separate connection,
 * because the table's page would otherwise show the new table instead of the finished match.
 */
export function NextSeatCheck({ roomId, onResult }: NextSeatCheckProps) {
  const socket = useGameSocket({ autoConnect: true })
  useAutoReconnect(socket)
  const { kind } = useReservedSeat(socket, { roomId })
  const hasSeat = kind === 'playing' || kind === 'rematch-vote'
  useEffect(() => onResult(hasSeat), [hasSeat, onResult])
  return null
}
