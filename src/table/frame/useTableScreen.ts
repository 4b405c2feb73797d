import { useEffect } from 'react'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { useStageFlag } from '../stage/stageFlags'

/**
 * For pages that consist of a table. Stops the music, and marks the page so that global overlays do not cover the
 * table's controls.
 */
export function useTableScreen(): void {
  useStageFlag('table')
  const { stop: stopMusic } = useMusicTrack()
  useEffect(stopMusic, [stopMusic])
}
