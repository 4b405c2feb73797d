import './InviteLoadingScreen.css'

/** Shown after the player has opened an invite link, until the private table page opens. */
export function InviteLoadingScreen({ code, proof }: { code: string; proof?: boolean }) {
  return (
    <div
      className="v-heading invite-hold"
      role="status"
      aria-live="polite"
      aria-label="Opening invite, please wait."
      data-testid="invite-code-redirect"
      data-invite-code={code}
      data-proof-mount={proof ? 'invite-hold' : undefined}
    >
      Opening invite…
    </div>
  )
}
