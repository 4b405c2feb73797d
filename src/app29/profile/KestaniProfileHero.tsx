/*
 * Draws the head of the profile page from a `Player` and an optional level. The kind of identity
 * decides between the guest and the signed-in variant, which differ in their badge and in the
 * button at the side. The session is consulted only for the e-mail address, which passes through
 * `maskEmail` before it is shown.
 */
import { maskEmail } from '../../accounts/profile/maskEmail'
import { useAuth } from '../../accounts/session/useAuth'
import type { Player } from '../../economy/player/usePlayer'
import { CoinIcon } from '../../economy/wallet/CoinIcon'
import { Bn } from '../../game29/brand/Bn'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Panel } from '../../shell/controls/Panel'
import { Portrait } from '../../shell/controls/Portrait'
import { PRODUCTS } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import './KestaniProfileHero.css'

const { routes } = PRODUCTS.kestani29

/**
 * The level comes from the caller and is not calculated here, so the panel can be shown before the
 * statistics arrive. Until then the chip reads `Level —`.
 */
type KestaniProfileHeroProps = {
  player: Player
  /** `null` until the account's statistics are loaded. */
  level: { readonly level: number; readonly percent: number } | null
}

/** First panel of the profile page: the player's photo, name, coins and level. */
export function KestaniProfileHero({ player, level }: KestaniProfileHeroProps) {
  // `coins` can be `null`, which is shown as a dash and not as 0. The whole coin link is left out
  // unless `wallet.economyEnabled` is set.
  const { identity, name, handle, initial, photo, coins, wallet } = player
  const { user } = useAuth()
  // Everything that is not a guest gets the signed-in badge and the link to the account settings.
  const isGuest = identity.kind === 'guest'
  // Only a member's address is used. The line below the name joins the handle and this value with
  // a dot and drops empty parts, so no separator is left over when one of them is missing.
  const maskedEmail = identity.kind === 'member' ? maskEmail(user?.email) : ''
  return (
    <Panel className="k29-profile-hero" aria-label="Player identity" data-testid="kestani29-profile-hero">
      <Portrait
        photo={photo}
        letter={initial}
        photoTestId="kestani29-profile-avatar-photo"
        data-testid="kestani29-profile-avatar"
      />
      <div className="k29-profile-who">
        {!isGuest ? (
          <Chip tone="good" data-testid="kestani29-profile-account-badge">
            Signed in
          </Chip>
        ) : (
          <Chip tone="gold" data-testid="kestani29-profile-guest-badge">
            Guest
          </Chip>
        )}
        <h1 className="v-heading v-line" title={name} data-testid="kestani29-profile-headline" translate="no">
          {name}
        </h1>
        <Bn className="v-note">কেস্তানি ২৯ খেলোয়াড়</Bn>
        <span className="v-note v-line" data-testid="kestani29-profile-handle">
          {[handle, maskedEmail].filter(Boolean).join(' · ')}
        </span>
      </div>
      <div className="k29-profile-side">
        {wallet.economyEnabled && (
          <ButtonLink size="small" to={routes.store} data-testid="kestani29-profile-coin-chip">
            <CoinIcon />
            <b data-testid="kestani29-profile-coin-amount">{coins === null ? '—' : formatLocalCount(coins)}</b> Coins
          </ButtonLink>
        )}
        <Chip data-testid="kestani29-profile-tier-chip">
          <span data-testid="kestani29-profile-level">
            {level ? `Level ${level.level} · ${level.percent}%` : 'Level —'}
          </span>
        </Chip>
        {!isGuest ? (
          <ButtonLink size="small" to={routes.settings} data-testid="kestani29-profile-manage-account">
            Manage account
          </ButtonLink>
        ) : (
          <ButtonLink size="small" tone="gold" to={routes.signIn} data-testid="kestani29-profile-signin-cta">
            Sign in
          </ButtonLink>
        )}
      </div>
    </Panel>
  )
}
