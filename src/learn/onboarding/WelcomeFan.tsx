import { TableCard } from '../../cardart/TableCard'

const SUITS = ['D', 'C', 'H', 'S'] as const

/** The four strongest cards of the game, fanned out. */
export const WelcomeFan = () => (
  <div className="cinema-fan" aria-hidden="true">
    {SUITS.map((suit) => (
      <TableCard key={suit} rank="J" suit={suit} width={112} />
    ))}
  </div>
)
