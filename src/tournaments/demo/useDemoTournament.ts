import { useCallback, useMemo, useState } from 'react'
import { findTournamentTemplate } from '../definitions/tournamentDefinitions'
import { tournamentReducer } from './tournamentReducer'
import {
  createTournamentState,
  makeBotParticipants,
  type TournamentAction,
  type TournamentState,
} from './tournamentState'

const MAX_NAME_LENGTH = 24

/** State of a demo tournament in the browser, with which developers can test the bracket code. */
export function useDemoTournament(definitionId = 'daily_cup_v1') {
  const definition = useMemo(() => {
    const template = findTournamentTemplate(definitionId)
    if (!template) throw new Error(`Unknown tournament definition: ${definitionId}`)
    return template
  }, [definitionId])
  const newState = () => createTournamentState(`${definition.id}-demo`, definition, Date.now())
  const [state, setState] = useState(newState)

  const apply = useCallback(
    (actionFor: (tournament: TournamentState) => TournamentAction) =>
      setState((tournament) => {
        const result = tournamentReducer(tournament, definition, actionFor(tournament))
        return result.ok ? result.state : tournament
      }),
    [definition],
  )

  return {
    definition,
    state,
    registerSelf(name: string) {
      const displayName = name.slice(0, MAX_NAME_LENGTH) || 'You'
      apply(({ participants }) => ({
        type: 'REGISTER',
        participant: { id: 'self', displayName, seed: participants.length + 1, rating: 1300 },
      }))
    },
    closeAndStart() {
      const nowMs = Date.now()
      const botFiller = (position: number) => makeBotParticipants(definition.id, 1, position)[0]!
      apply(() => ({ type: 'CLOSE_REGISTRATION', botFiller, nowMs }))
    },
    recordWinner(matchId: string, winnerId: string) {
      const nowMs = Date.now()
      apply(({ bracket }) => {
        const isA = bracket?.matches.find(({ id }) => id === matchId)?.participantA === winnerId
        return { type: 'RECORD_MATCH', matchId, winnerId, scoreA: Number(isA), scoreB: Number(!isA), nowMs }
      })
    },
    reset() {
      setState(newState())
    },
  }
}
