import type { ReactNode } from 'react'
import './PhoneSignInStage.css'

/** The hero of the sign-in page beside the card, on the page of one more way in. */
export const PhoneSignInStage = ({ hero, children }: { hero: ReactNode; children: ReactNode }) => (
  <div className="phone-stage">
    {hero}
    <div className="phone-stage-side">{children}</div>
  </div>
)
