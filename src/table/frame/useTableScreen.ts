import { useEffect } from 'react'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { useTableMark } from '../stage/tableMarks'

/** For a page whose screen is a table: the music stops, and what floats over pages makes room. */
export function useTableScreen(): void {
  useTableMark('table')
  const { stop: stopMusic } = useMusicTrack()
  useEffect(stopMusic, [stopMusic])
}
