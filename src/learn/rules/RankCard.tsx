/** A small playing card that shows one rank. */
export const RankCard = ({ rank, red = false }: { rank: string; red?: boolean }) => (
  <span className="rule-card" data-red={red || undefined}>
    <small aria-hidden="true">{rank}</small>
    <b>{rank}</b>
  </span>
)
