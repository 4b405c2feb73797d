import { useEffect } from 'react'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { useStageFlag } from '../stage/stageFlags'

/**
 * Prepares a page that shows only a table: stops the music, and keeps global overlays away from the table's controls.
 */
export function useTableScreen(): void {
  useStageFlag('table')
  const { stop: stopMusic } = useMusicTrack()
  useEffect(stopMusic, [stopMusic])
}
