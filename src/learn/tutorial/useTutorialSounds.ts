import { useEffect, useRef, useState } from 'react'
import type { MatchEffect } from '../../engine/match/matchState'
import type { TableView } from '../../engine/view/tableView'
import { createTableSounds } from '../../table/match/tableSounds'

type Happening = Pick<MatchEffect, 'kind'>

function happeningsBetween(before: TableView, after: TableView): Happening[] {
  const kinds: Happening['kind'][] = []
  if (after.bidsHistory.length > before.bidsHistory.length) kinds.push('bidPlaced')
  if (after.trump && !before.trump) kinds.push('trumpLocked')
  if (after.trick.length > before.trick.length) kinds.push('cardPlayed')
  if (after.trump?.revealed && !before.trump?.revealed) kinds.push('trumpRevealed')
  if (after.trickWinner && !before.trickWinner) kinds.push('trickWon')
  if (after.scorecard && !before.scorecard) kinds.push('handScored')
  return kinds.map((kind) => ({ kind }))
}

/** Plays the usual table sounds for the scripted table. */
export function useTutorialSounds(view: TableView): void {
  const [sounds] = useState(createTableSounds)
  const last = useRef(view)
  useEffect(() => {
    sounds.hear(happeningsBetween(last.current, view))
    last.current = view
  }, [sounds, view])
  useEffect(() => sounds.stop, [sounds])
}
