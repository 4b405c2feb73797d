import type { MatchHistoryOutcome } from '../career/matchHistory'
import { GoldMedallion } from './GoldMedallion'

const OUTCOME_STYLES: Readonly<Record<MatchHistoryOutcome, { glyph: string; middle: string; dark: string }>> = {
  won: { glyph: '♛', middle: '#f1d27a', dark: '#8a6418' },
  tied: { glyph: '◆', middle: '#c8d0d8', dark: '#5a6068' },
  lost: { glyph: '×', middle: '#c4763a', dark: '#5a2e10' },
}

export function MatchOutcomeMedallion({ outcome }: { outcome: MatchHistoryOutcome }) {
  return (
    <GoldMedallion
      id={`outcome-${outcome}`}
      className="match-outcome-medallion"
      rim={{ radius: 42, width: 3.2 }}
      discRadius={34}
      {...OUTCOME_STYLES[outcome]}
      glyphSize={38}
      glyphOffset={14}
    />
  )
}
