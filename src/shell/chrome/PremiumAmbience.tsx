import './PremiumAmbience.css'

/** Slow bands of light and specks of dust behind a page's content. */
export function PremiumAmbience({ testId = 'premium-ambience' }: { testId?: string }) {
  return (
    <div className="pa-root" data-testid={testId} aria-hidden="true">
      <div className="pa-godrays" />
      <div className="pa-dust" />
    </div>
  )
}
