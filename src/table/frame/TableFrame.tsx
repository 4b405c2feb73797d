import { type ReactNode, useEffect } from 'react'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { useTableMark } from '../stage/tableMarks'
import { RotatePrompt } from './RotatePrompt'
import { useBuildInfo } from './useBuildInfo'
import './TableFrame.css'

/** The whole screen for a table, whatever game lies on it. What belongs around the table stands beside this frame. */
export function TableFrame({ children }: { children: ReactNode }) {
  const build = useBuildInfo()
  useTableMark('table')
  const { stop: stopMusic } = useMusicTrack()
  useEffect(stopMusic, [stopMusic])
  return (
    <>
      <RotatePrompt />
      <main className="table-host" data-testid="playtable-host" data-build={build?.sha}>
        {children}
      </main>
    </>
  )
}
