import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { ButtonLink } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { currentProduct } from '../../shell/product/product'
import { SettingsButton } from '../room/SettingsButton'
import { cooldownTier, formatCooldownRemaining, GUEST_COOLDOWN_COPY, type GuestCooldownRow } from './guestCooldown'
import '../table/RoomModePage.css'

/** The page that guests see instead of the private tables while this device is blocked. */
export function GuestCooldownGate({ row }: { row: GuestCooldownRow }) {
  const { routes } = currentProduct()
  const { title, body, upgradeCtaLabel, upgradeCtaSubtitle } = GUEST_COOLDOWN_COPY
  const unlockAtMs = Date.parse(row.unlock_at ?? '')
  return (
    <PremiumPageShell
      title={title}
      subtitle="Fair-play cooldown for guest devices"
      backTo={routes.lobby}
      backLabel="Lobby"
      testId="private-table-cooldown-shell"
      actions={<SettingsButton testId="private-table-settings-action" />}
    >
      <Card
        className="room-mode-note cooldown-gate"
        data-testid="private-table-cooldown-gate"
        data-cooldown-label={row.cooldown_label ?? undefined}
      >
        <Eyebrow>Private play · Fair-play break</Eyebrow>
        <h2 className="v-hero-title">{title}</h2>
        <p>{body[cooldownTier(row.cooldown_label)]}</p>
        <p data-testid="private-table-cooldown-unlock">
          Unlocks <strong>{formatCooldownRemaining(Number.isNaN(unlockAtMs) ? 0 : unlockAtMs)}</strong>
        </p>
        <ButtonLink tone="gold" to={routes.signIn} data-testid="private-table-cooldown-signin-cta">
          {upgradeCtaLabel}
        </ButtonLink>
        <small className="v-note">{upgradeCtaSubtitle}</small>
      </Card>
    </PremiumPageShell>
  )
}
