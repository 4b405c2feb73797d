import { memo } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { PlayNoLedPrompt } from '../hand/PlayNoLedPrompt'
import { YourTurnNote } from '../hand/YourTurnNote'
import { useNextFrame } from '../stage/nextFrame'
import { LeadSuitPill } from '../trick/LeadSuitPill'
import { TrickWords } from '../trick/TrickWords'

/** What the table says of the trick. Words come last: after the cards, and a frame after the players. */
export function TrickNotes({ view }: { view: TableView }) {
  return <Notes view={useNextFrame(useNextFrame(view))} />
}

const Notes = memo(function Notes({ view }: { view: TableView }) {
  return (
    <>
      <TrickWords trick={view.trick} seats={view.seats} />
      <LeadSuitPill suit={view.ledSuit} />
      <PlayNoLedPrompt view={view} />
      <YourTurnNote view={view} />
    </>
  )
})
