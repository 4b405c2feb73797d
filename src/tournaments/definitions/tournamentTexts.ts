/*
 * Turns tournament format identifiers into labels for display and holds the notice that prizes
 * have no cash value.
 */
import type { TournamentFormat } from './tournamentDefinitions'

const FORMAT_LABELS: Partial<Record<TournamentFormat, string>> = {
  single_elim: 'Single Elimination',
  swiss_to_elim: 'Swiss → Elimination',
  double_elim: 'Double Elimination',
  round_robin: 'Round Robin',
}

/**
 * Formats without a label show their identifier with spaces: `open_bracket` becomes `open
 * bracket`.
 */
export const tournamentFormatLabel = (format: TournamentFormat): string =>
  FORMAT_LABELS[format] ?? format.replaceAll('_', ' ')

export const NO_CASH_TEXT = 'In-game items only · No cash value · No real-money prizes · No withdrawals'
