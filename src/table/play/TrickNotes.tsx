/*
 * Renders the trick list, the lead suit and two hints for the player from a view delayed by two
 * frames.
 */
import { memo } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { PlayNoLedPrompt } from '../hand/PlayNoLedPrompt'
import { YourTurnHint } from '../hand/YourTurnHint'
import { useNextFrame } from '../stage/nextFrame'
import { LeadSuitPill } from '../trick/LeadSuitPill'
import { TrickList } from '../trick/TrickList'

/** The texts about the current trick. They render last, one frame after the players. */
export function TrickNotes({ view }: { view: TableView }) {
  // Each hook call adds one frame of delay, so the nesting sets the place in the render order.
  return <Notes view={useNextFrame(useNextFrame(view))} />
}

/**
 * Memoized, so a parent render with an unchanged delayed view stops here.
 */
const Notes = memo(function Notes({ view }: { view: TableView }) {
  return (
    <>
      <TrickList phase={view.phase} trick={view.trick} seats={view.seats} />
      <LeadSuitPill suit={view.ledSuit} />
      <PlayNoLedPrompt view={view} />
      <YourTurnHint view={view} />
    </>
  )
})
