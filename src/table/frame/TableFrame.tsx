import type { ReactNode } from 'react'
import { RotatePrompt } from './RotatePrompt'
import { useBuildInfo } from './useBuildInfo'
import { useTableScreen } from './useTableScreen'
import './TableFrame.css'

/** The full screen of a table, for any game. Elements around the table are siblings of this frame. */
export function TableFrame({ children }: { children: ReactNode }) {
  const build = useBuildInfo()
  useTableScreen()
  return (
    <>
      <RotatePrompt />
      <main className="table-host" data-testid="playtable-host" data-build={build?.sha}>
        {children}
      </main>
    </>
  )
}
