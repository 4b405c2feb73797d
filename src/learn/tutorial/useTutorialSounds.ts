/*
 * Compares each new table view with the one before it and hands the differences to a sound player
 * as events.
 */
import { useEffect, useRef, useState } from 'react'
import type { MatchEffect } from '../../engine/match/matchState'
import type { TableView } from '../../engine/view/tableView'
import { createTableSounds } from '../../table/match/tableSounds'

type TableSoundEvent = Pick<MatchEffect, 'kind'>

function soundEventsBetween(previous: TableView, after: TableView): TableSoundEvent[] {
  // One change can give several kinds, in this order: a view with one more card and a first
  // `trickWinner` gives `cardPlayed`, then `trickWon`. A list that gets shorter gives none.
  const kinds: TableSoundEvent['kind'][] = []
  if (after.bidsHistory.length > previous.bidsHistory.length) kinds.push('bidPlaced')
  if (after.trump && !previous.trump) kinds.push('trumpLocked')
  if (after.trick.length > previous.trick.length) kinds.push('cardPlayed')
  if (after.trump?.revealed && !previous.trump?.revealed) kinds.push('trumpRevealed')
  if (after.trickWinner && !previous.trickWinner) kinds.push('trickWon')
  if (after.scorecard && !previous.scorecard) kinds.push('handScored')
  return kinds.map((kind) => ({ kind }))
}

/** Plays the same sounds in the tutorial's scripted hand as in a match. */
export function useTutorialSounds(view: TableView): void {
  const [sounds] = useState(createTableSounds)
  // Starts as the first view, so the first run of the effect compares it with itself and finds no
  // events.
  const lastView = useRef(view)
  useEffect(() => {
    sounds.playFor(soundEventsBetween(lastView.current, view))
    lastView.current = view
  }, [sounds, view])
  useEffect(() => sounds.stop, [sounds])
}
