/**
 * Fixes the teams, the partners and the turn order in constant tables, which small functions read.
 */
export type ZozeSeat = 'S1' | 'S2' | 'S3' | 'S4'
export type ZozeTeamId = 'A' | 'B'

export const ZOZE_SEATS: readonly ZozeSeat[] = ['S1', 'S2', 'S3', 'S4']

const TEAM_OF_SEAT: Readonly<Record<ZozeSeat, ZozeTeamId>> = { S1: 'A', S2: 'B', S3: 'A', S4: 'B' }
const PARTNER_OF_SEAT: Readonly<Record<ZozeSeat, ZozeSeat>> = { S1: 'S3', S2: 'S4', S3: 'S1', S4: 'S2' }
/**
 * A single cycle, S1, S4, S3, S2, so four steps lead back to the start and each step changes the
 * team.
 */
const NEXT_SEAT: Readonly<Record<ZozeSeat, ZozeSeat>> = { S1: 'S4', S4: 'S3', S3: 'S2', S2: 'S1' }

export const zozeTeamOfSeat = (seat: ZozeSeat) => TEAM_OF_SEAT[seat]
export const zozePartnerOfSeat = (seat: ZozeSeat) => PARTNER_OF_SEAT[seat]
/** Returns the next seat in turn order. The teams alternate. */
export const nextZozeSeat = (seat: ZozeSeat) => NEXT_SEAT[seat]
