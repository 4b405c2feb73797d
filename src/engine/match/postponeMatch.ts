import type { MatchState } from './matchState'

/** Returns the match with all its deadlines moved by `ms`, so that a pause costs no player any time. */
export function postponeMatch(match: Readonly<MatchState>, ms: number): Readonly<MatchState> {
  const postpone = (atMs: number | null) => (atMs === null ? null : atMs + ms)
  const { clock, bidNotice, trumpNotice, invalidHand, vote } = match
  return {
    ...match,
    clock: clock && {
      ...clock,
      startedAtMs: clock.startedAtMs + ms,
      endsAtMs: clock.endsAtMs + ms,
      stoppedAtMs: postpone(clock.stoppedAtMs),
    },
    bidNotice: bidNotice && { ...bidNotice, untilMs: bidNotice.untilMs + ms },
    trumpNotice: trumpNotice && { ...trumpNotice, untilMs: trumpNotice.untilMs + ms },
    invalidHand: invalidHand && { ...invalidHand, endsAtMs: invalidHand.endsAtMs + ms },
    vote: vote.kind === 'idle' ? vote : { ...vote, deadlineMs: vote.deadlineMs + ms },
    ceremonyEndsAtMs: postpone(match.ceremonyEndsAtMs),
    trickClearsAtMs: postpone(match.trickClearsAtMs),
    scorecardEndsAtMs: postpone(match.scorecardEndsAtMs),
    timers: match.timers.map((timer) => ({ ...timer, atMs: timer.atMs + ms })),
  }
}
