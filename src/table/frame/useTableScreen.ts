import { useEffect } from 'react'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { useTableMark } from '../stage/tableMarks'

/**
 * Stops the music and marks the page as a table, for pages that consist of one. Global overlays then leave its controls
 * uncovered.
 */
export function useTableScreen(): void {
  useTableMark('table')
  const { stop: stopMusic } = useMusicTrack()
  useEffect(stopMusic, [stopMusic])
}
