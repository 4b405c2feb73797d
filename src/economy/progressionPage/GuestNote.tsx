import type { ReactNode } from 'react'
import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import './GuestNote.css'

/** Explains what needs an account, and links to the sign-in page. */
export const GuestNote = ({ testId, children }: { testId: string; children: ReactNode }) => (
  <p className="v-note guest-note">
    <span>{children}</span>
    <ButtonLink size="small" tone="green" to={currentProduct().routes.signIn} data-testid={testId}>
      Sign in to earn
    </ButtonLink>
  </p>
)
