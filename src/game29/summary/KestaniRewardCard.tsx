/*
 * Presents the state of a match reward in two forms, a single line and a card with the wallet
 * balance. Both take paid coins from the snapshot that comes with `granted` and `already`, and
 * both use `matchRewardText` when there are no paid coins to show. Only the card also shows an
 * expected amount while the result is still open.
 */
import { MATCH_COMPLETION_REWARD, MATCH_WIN_BONUS } from '../../economy/catalogues/prices'
import type { MatchRewardState } from '../../economy/rewards/useMatchReward'
import { areBalancesKnown, type WalletSnapshot } from '../../economy/wallet/walletSnapshot'
import { Card } from '../../shell/controls/Card'
import { formatCount } from '../../shell/texts/numberTexts'
import { matchRewardText } from '../../table/summary/MatchEarnings'

/**
 * These catalogue amounts serve for the estimate and its breakdown; the coins of a paid reward
 * come from its snapshot.
 */
const COMPLETION_COINS = MATCH_COMPLETION_REWARD.coins
const VICTORY_COINS = MATCH_WIN_BONUS.coins

interface KestaniRewardCardProps {
  reward: MatchRewardState
  wallet: WalletSnapshot
  /**
   * Affects the expected amount and the breakdown, but not the number of coins taken from a
   * snapshot.
   */
  isWon: boolean
}

/** The coins earned in a match, or the reason why there are none yet, in one line. */
export function KestaniEarnedCoins({ reward }: { reward: MatchRewardState }) {
  // The check on `kind` is needed before `snapshot` can be read. A snapshot with 0 coins ends in
  // the same text as a reward that was not granted.
  const coins = reward.kind === 'granted' || reward.kind === 'already' ? reward.snapshot.coinsAwarded : 0
  return coins > 0 ? (
    <strong className="k29ms-earned">
      <i aria-hidden="true">⊛</i> +{formatCount(coins)} coins
    </strong>
  ) : (
    <span className="ms-note">{matchRewardText(reward)}</span>
  )
}

/** Shows the coins for a match, whether they have been paid, and the balance of the player's wallet. */
export function KestaniRewardCard({ reward, wallet, isWon }: KestaniRewardCardProps) {
  const hasAmounts = reward.kind === 'granted' || reward.kind === 'already'
  const hasFailed = reward.kind === 'ineligible'
  // If completion gave 10 coins and victory 5, a win would expect 15 and a loss 10.
  const expected = COMPLETION_COINS + (isWon ? VICTORY_COINS : 0)
  // The snapshot has priority; an ineligible match shows 0, and every other state shows the
  // estimate.
  const coins = hasAmounts ? reward.snapshot.coinsAwarded : hasFailed ? 0 : expected
  // An estimate above 0 is not a payment, so both conditions are needed. Otherwise the card would
  // hide the status text while the reward is pending.
  const isPaid = hasAmounts && coins > 0
  const rewardParts = isWon
    ? `${COMPLETION_COINS} completion + ${VICTORY_COINS} victory`
    : `${COMPLETION_COINS} completion bonus`
  return (
    <dl className="k29ms-reward" data-testid="kestani29-ms-reward-card" data-reward={isPaid ? 'paid' : 'unpaid'}>
      <Card as="div">
        <dt>Match Reward</dt>
        <dd>
          <i aria-hidden="true">⊛</i>
          <span data-testid="kestani29-ms-reward-coins">+{formatCount(coins)}</span>
        </dd>
        {coins > 0 ? <dd>{rewardParts}</dd> : null}
        {!isPaid && (
          <dd role="status" data-testid="kestani29-ms-reward-news">
            {matchRewardText(reward)}
          </dd>
        )}
      </Card>
      <Card as="div">
        <dt>New Balance</dt>
        <dd>
          <i aria-hidden="true">⊛</i>
          <span data-testid="kestani29-ms-reward-balance">
            {areBalancesKnown(wallet) ? formatCount(wallet.wallet.coins) : '—'}
          </span>
        </dd>
        <dd>Shared Orvelle Games wallet</dd>
      </Card>
    </dl>
  )
}
