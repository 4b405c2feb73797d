/** The four seats in turn order. P1 follows P4. */
export const SEATS = ['P1', 'P2', 'P3', 'P4'] as const
export type SeatId = (typeof SEATS)[number]

/** The two teams. Partners sit opposite each other. */
export type Team = 'A' | 'B'

/** The names of the two teams in server messages and for bots. */
export type TEAM_ID = 'TeamA' | 'TeamB'

export const TEAM_OF_SEAT: Readonly<Record<SeatId, Team>> = { P1: 'A', P2: 'B', P3: 'A', P4: 'B' }

export const NEXT_SEAT: Readonly<Record<SeatId, SeatId>> = { P1: 'P2', P2: 'P3', P3: 'P4', P4: 'P1' }

export function isSeatId(value: unknown): value is SeatId {
  return SEATS.some((seat) => seat === value)
}

export function nextSeat(seat: SeatId): SeatId
export function nextSeat(seat: string): SeatId | null
export function nextSeat(seat: string): SeatId | null {
  return isSeatId(seat) ? NEXT_SEAT[seat] : null
}

export function partnerOf(seat: SeatId): SeatId {
  return nextSeat(nextSeat(seat))
}

/** Returns the seat that opens the bidding and leads the first trick. It is the next seat after the dealer. */
export function firstAskerAfter(dealer: SeatId): SeatId {
  return nextSeat(dealer)
}

export function otherTeam(team: Team): Team {
  return team === 'A' ? 'B' : 'A'
}

export function teamFromId(id: string | null | undefined): Team {
  return id === 'TeamA' ? 'A' : 'B'
}

export function teamIdOf(team: Team): TEAM_ID {
  return team === 'A' ? 'TeamA' : 'TeamB'
}

export function teamIdOfSeat(seat: SeatId): TEAM_ID {
  return teamIdOf(TEAM_OF_SEAT[seat])
}

export type TeamLabelStyle = 'compact' | 'full'

/** Returns the team's name from the local player's point of view; for spectators, the team's letter. */
export function teamLabel(team: Team, localTeam: Team | null | undefined, style: TeamLabelStyle): string {
  if (style === 'compact') {
    if (!localTeam) return team
    return team === localTeam ? 'US' : 'THEM'
  }
  if (!localTeam) return `Team ${team}`
  return team === localTeam ? 'Your Team' : 'Their Team'
}
