/*
 * Shows how a player advances: the daily bonus, the season pass and the ranked ladder, one panel
 * each. The amounts, tiers and rules are read from the price catalogue and the ranked rules, so
 * the page follows those when they change. Sums in running text go through `formatCount`, while
 * the narrow list of days uses the shorter `exactCoins`. The lead mentions tournaments as a source
 * of coins only until the cups are over.
 */
import { areCupsOver } from '../../../economy/catalogues/cupSeason'
import {
  DAILY_LOGIN_REWARDS,
  DAILY_LOGIN_WEEK_COINS,
  PASS_TIER_COUNT,
  PREMIUM_PASS_COST_COINS,
} from '../../../economy/catalogues/prices'
import { formatCount } from '../../../shell/texts/numberTexts'
import { LADDER_RULES, RANKED_DIVISIONS } from '../../../social/ranked/rankedDivisions'
import { Scene } from './Scene'
import './CardGrid.css'
import './ProgressionScene.css'

/** Short, but not rounded, because the amounts stand below their sum: 750, 1.25k. */
const exactCoins = (coins: number) => (coins < 1000 ? coins : `${coins / 1000}k`)

/**
 * Some words repeat what the constants say and must be kept in step by hand: “seven days” and
 * “7-Day Loop” with the length of `DAILY_LOGIN_REWARDS`, and “Five divisions” with
 * `RANKED_DIVISIONS`. The weekly sum is a constant of its own and is not added up here.
 */
export function ProgressionScene() {
  // The days are counted from 0 in the array and shown from D1. Their key is the amount of coins,
  // so two days with equal rewards would share a key. `pointsForLoss` is printed with its sign
  // turned, because the sentence already says “takes”: a value of -10 would read “takes 10
  // points”. `exactCoins` gives 1000 as 1k and leaves 999 as it is.
  return (
    <Scene
      id="progression"
      eyebrow="Long-term · In-game only · Fair"
      title="Progression Without Pay-to-Win"
      lead={`Coins come from daily play, missions${areCupsOver() ? '' : ', tournaments'} and wins. They buy card backs, table skins, avatars and frames, never an advantage, and have no cash value.`}
    >
      <div className="land-grid land-panels" data-columns={3}>
        <article className="v-card v-panel land-card">
          <h3 className="v-heading">Daily Bonus · 7-Day Loop</h3>
          <ul>
            <li>
              <b>Deterministic.</b> A fixed amount each day: no spin, no wheel, no chance.
            </li>
            <li>
              <b>{formatCount(DAILY_LOGIN_WEEK_COINS)}</b> coins in seven days, then day 1 again.
            </li>
            <li>An in-game soft currency without cash value.</li>
          </ul>
          <ol className="land-days" aria-label="Coins on each day">
            {DAILY_LOGIN_REWARDS.map((coins, day) => (
              <li key={coins} className="v-row">
                <small>D{day + 1}</small>
                <b>{exactCoins(coins)}</b>
              </li>
            ))}
          </ol>
        </article>
        <article className="v-card v-panel land-card">
          <h3 className="v-heading">Season Pass · {PASS_TIER_COUNT} Tiers</h3>
          <ul>
            <li>A free track for everyone.</li>
            <li>
              The premium track unlocks with <b>{formatCount(PREMIUM_PASS_COST_COINS)} Velmora Coins</b>, never with
              real money.
            </li>
            <li>Coins, XP and skins along the way.</li>
            <li>Season XP from every match that counts.</li>
          </ul>
        </article>
        <article className="v-card v-panel land-card">
          <h3 className="v-heading">Ranked Ladder</h3>
          <ul>
            <li>
              In Quick Play a win brings {LADDER_RULES.pointsForWin} points, a loss takes {-LADDER_RULES.pointsForLoss}.
            </li>
            <li>Five divisions, and a table of the best.</li>
            <li>A season lasts {LADDER_RULES.seasonDays} days; then everybody begins anew.</li>
          </ul>
          <ol className="land-ranks" aria-label="Ranks">
            {RANKED_DIVISIONS.map(({ id }) => (
              <li key={id} className="v-chip" data-tone="gold">
                {id}
              </li>
            ))}
          </ol>
        </article>
      </div>
      <p className="v-note">
        Also: daily missions, table tiers from Classic Felt to Sapphire Table, and four kinds of in-game items.
      </p>
    </Scene>
  )
}
