import { memo, useContext } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { LiveRegion } from '../frame/LiveRegion'
import { PlayNoLedPrompt } from '../hand/PlayNoLedPrompt'
import { YourTurnHint } from '../hand/YourTurnHint'
import { useRuleProfile } from '../profile/useRuleProfile'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { useNextFrame } from '../stage/nextFrame'
import { LeadSuitPill } from '../trick/LeadSuitPill'
import { TrickAnnouncer } from '../trick/TrickAnnouncer'
import { tableAnnouncements } from './tableAnnouncements'

interface TrickNotesProps {
  view: TableView
  announcesBids: boolean
}

/** The texts about the current trick. They render last, one frame after the players. */
export function TrickNotes({ view, announcesBids }: TrickNotesProps) {
  return <Notes view={useNextFrame(useNextFrame(view))} announcesBids={announcesBids} />
}

const Notes = memo(function Notes({ view, announcesBids }: TrickNotesProps) {
  const isOnlyShown = useContext(DisplayOnlyContext)
  const { bidPanelWithoutValues: mustPassExplicitly } = useRuleProfile()
  return (
    <>
      <TrickAnnouncer trick={view.trick} seats={view.seats} />
      {!isOnlyShown && (
        <LiveRegion
          state={view}
          announcementsFor={(before, table) => tableAnnouncements(before, table, { announcesBids, mustPassExplicitly })}
          label="Table"
          testId="table-words"
        />
      )}
      <LeadSuitPill suit={view.ledSuit} />
      <PlayNoLedPrompt view={view} />
      <YourTurnHint view={view} />
    </>
  )
})
