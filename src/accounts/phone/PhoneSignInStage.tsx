import type { ReactNode } from 'react'
import './PhoneSignInStage.css'

/** Layout of the phone sign-in page: the hero of the sign-in page next to the card. */
export const PhoneSignInStage = ({ hero, children }: { hero: ReactNode; children: ReactNode }) => (
  <div className="phone-stage">
    {hero}
    <div className="phone-stage-side">{children}</div>
  </div>
)
