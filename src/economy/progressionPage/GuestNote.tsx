import type { ReactNode } from 'react'
import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import './GuestNote.css'

/** What a player gets only with an account, and the way to one. */
export const GuestNote = ({ testId, children }: { testId: string; children: ReactNode }) => (
  <p className="v-note guest-note">
    <span>{children}</span>
    <ButtonLink size="small" tone="green" to={currentProduct().routes.signIn} data-testid={testId}>
      Sign in to earn
    </ButtonLink>
  </p>
)
