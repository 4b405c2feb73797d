import { memo, useContext } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { SpokenNews } from '../frame/SpokenNews'
import { PlayNoLedPrompt } from '../hand/PlayNoLedPrompt'
import { YourTurnNote } from '../hand/YourTurnNote'
import { useRuleProfile } from '../profile/useRuleProfile'
import { useNextFrame } from '../stage/nextFrame'
import { ShownTableContext } from '../stage/shownTable'
import { LeadSuitPill } from '../trick/LeadSuitPill'
import { TrickWords } from '../trick/TrickWords'
import { tableNews } from './tableNews'

interface TrickNotesProps {
  view: TableView
  tellsBids: boolean
}

/** The texts about the current trick. They render last, one frame after the players. */
export function TrickNotes({ view, tellsBids }: TrickNotesProps) {
  return <Notes view={useNextFrame(useNextFrame(view))} tellsBids={tellsBids} />
}

const Notes = memo(function Notes({ view, tellsBids }: TrickNotesProps) {
  const isOnlyShown = useContext(ShownTableContext)
  const { bidPanelWithoutValues: asksWithoutValues } = useRuleProfile()
  return (
    <>
      <TrickWords trick={view.trick} seats={view.seats} />
      {!isOnlyShown && (
        <SpokenNews
          state={view}
          newsOf={(before, table) => tableNews(before, table, { tellsBids, asksWithoutValues })}
          label="Table"
          testId="table-words"
        />
      )}
      <LeadSuitPill suit={view.ledSuit} />
      <PlayNoLedPrompt view={view} />
      <YourTurnNote view={view} />
    </>
  )
})
