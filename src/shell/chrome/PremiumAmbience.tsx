import './PremiumAmbience.css'

/** Decorative background with slow light rays and dust. */
export function PremiumAmbience({ testId = 'premium-ambience' }: { testId?: string }) {
  return (
    <div className="pa-root" data-testid={testId} aria-hidden="true">
      <div className="pa-godrays" />
      <div className="pa-dust" />
    </div>
  )
}
