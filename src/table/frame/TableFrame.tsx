import type { ReactNode } from 'react'
import { RotatePrompt } from './RotatePrompt'
import { useBuildInfo } from './useBuildInfo'
import { useTableScreen } from './useTableScreen'
import './TableFrame.css'

/** The whole screen for a table, whatever game lies on it. What belongs around the table stands beside this frame. */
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
