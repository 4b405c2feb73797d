import type { ReactNode } from 'react'
import { currentGameName } from '../../shell/product/product'
import { RotatePrompt } from './RotatePrompt'
import { useBuildInfo } from './useBuildInfo'
import { useTableScreen } from './useTableScreen'
import './TableFrame.css'

/**
 * Fills the screen with the table of any game. On phones in portrait orientation it asks the player to rotate the
 * phone.
 */
export function TableFrame({ children }: { children: ReactNode }) {
  const build = useBuildInfo()
  useTableScreen()
  return (
    <>
      <RotatePrompt />
      <main className="table-host" data-testid="playtable-host" data-build={build?.sha}>
        <h1 className="v-unseen">{currentGameName()} table</h1>
        {children}
      </main>
    </>
  )
}
