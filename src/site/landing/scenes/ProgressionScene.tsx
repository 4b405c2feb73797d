import { DAILY_LOGIN_REWARDS } from '../../../economy/catalogues/fixedAmounts'
import { Scene } from './Scene'
import './CardGrid.css'
import './ProgressionScene.css'

const inThousands = (coins: number) => (coins < 1000 ? String(coins) : `${coins / 1000}k`)
const RANKS = ['Bronze', 'Silver', 'Gold', 'Platinum', 'Diamond', 'Master · Grandmaster']

export function ProgressionScene() {
  return (
    <Scene
      id="progression"
      eyebrow="Long-term · In-game only · Fair"
      title="Progression Without Pay-to-Win"
      lead="Coins come from daily play, missions, tournaments and wins. They buy card backs, table styles, frames and titles, never an advantage, and have no cash value."
    >
      <div className="land-grid land-panels" data-columns={3}>
        <article className="land-card">
          <h3>Daily Bonus · 7-Day Loop</h3>
          <ul>
            <li>
              <b>Deterministic.</b> A fixed amount each day: no spin, no wheel, no chance.
            </li>
            <li>
              <b>10,000</b> coins in seven days, then day 1 again.
            </li>
            <li>An in-game soft currency without cash value.</li>
          </ul>
          <ol className="land-days" aria-label="Coins on each day">
            {DAILY_LOGIN_REWARDS.map((coins, day) => (
              <li key={coins} className="land-day">
                <small>D{day + 1}</small>
                <b>{inThousands(coins)}</b>
              </li>
            ))}
          </ol>
        </article>
        <article className="land-card">
          <h3>Season Pass · 50 Tiers</h3>
          <ul>
            <li>A free track for everyone.</li>
            <li>
              The premium track unlocks with <b>9,500 Velmora Coins</b>, never with real money.
            </li>
            <li>Skins, frames, and the Pass Master title at tier 50.</li>
            <li>Season XP from matches, missions and live events.</li>
          </ul>
        </article>
        <article className="land-card">
          <h3>Ranked Ladder</h3>
          <ul>
            <li>Your skill as an Elo rating.</li>
            <li>A best-of-3 promotion series at every tier boundary.</li>
            <li>Rewards by final rank at the end of the season.</li>
          </ul>
          <ol className="land-ranks" aria-label="Ranks">
            {RANKS.map((rank) => (
              <li key={rank} className="land-rank">
                {rank}
              </li>
            ))}
          </ol>
        </article>
      </div>
      <p className="land-after">
        Also: daily missions, table tiers from Classic Felt to Sapphire Table, four kinds of in-game items, and a
        24-hour replay library with starring.
      </p>
    </Scene>
  )
}
