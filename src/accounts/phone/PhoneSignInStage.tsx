import type { ReactNode } from 'react'
import './PhoneSignInStage.css'

/** Layout of the page for signing in by phone number: the game's name and tagline (`hero`) next to the form. */
export const PhoneSignInStage = ({ hero, children }: { hero: ReactNode; children: ReactNode }) => (
  <div className="phone-stage">
    {hero}
    <div className="phone-stage-side">{children}</div>
  </div>
)
