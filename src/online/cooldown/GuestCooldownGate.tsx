/*
 * Tells a blocked guest how long the block still lasts, and offers signing in instead of waiting.
 * The label of the row selects the body text, and its unlock time, moved to the clock of this
 * device, drives both the countdown and the text that shows it. When the time is up, the page does
 * not lift the block itself: it keeps calling `onTimeUp` and stays until its parent stops
 * rendering it.
 */
import { useEffect } from 'react'
import { useServerClockOffset } from '../../shell/backend/useServerClockOffset'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { ButtonLink } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { currentProduct } from '../../shell/product/product'
import { SettingsButton } from '../room/SettingsButton'
import { cooldownTier, formatCooldownRemaining, GUEST_COOLDOWN_COPY, type GuestCooldownRow } from './guestCooldown'
import '../table/RoomModePage.css'

/** The block can last slightly longer on the server than on this page, because their clocks differ. */
const REPEAT_CHECK_MS = 10_000

type GuestCooldownGateProps = {
  row: GuestCooldownRow
  /** Called when the time is up, and again while the server still blocks the device. */
  onTimeUp: () => void
}

/** The page that guests see instead of the private tables while this device is blocked. */
export function GuestCooldownGate({ row, onTimeUp }: GuestCooldownGateProps) {
  const { routes } = currentProduct()
  const { title, body, upgradeCtaLabel, upgradeCtaSubtitle } = GUEST_COOLDOWN_COPY
  // Subtracting the offset turns server time into device time: an offset of 2000 ms moves the end
  // 2 s earlier. A missing or unreadable time parses to NaN and becomes 0, which is long past, so
  // the text reads "in under a minute".
  const unlockAtMs = (Date.parse(row.unlock_at ?? '') || 0) - useServerClockOffset()
  const isTimeUp = useSecondsLeft(unlockAtMs) === 0
  useEffect(() => {
    if (!isTimeUp) return
    onTimeUp()
    // The first call is made at once, the next ones every 10 s. Pass a stable `onTimeUp`: a new
    // function restarts this effect, which calls it again immediately.
    const timer = setInterval(onTimeUp, REPEAT_CHECK_MS)
    return () => clearInterval(timer)
  }, [isTimeUp, onTimeUp])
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
          Unlocks <strong>{formatCooldownRemaining(unlockAtMs)}</strong>
        </p>
        <ButtonLink tone="gold" to={routes.signIn} data-testid="private-table-cooldown-signin-cta">
          {upgradeCtaLabel}
        </ButtonLink>
        <small className="v-note">{upgradeCtaSubtitle}</small>
      </Card>
    </PremiumPageShell>
  )
}
