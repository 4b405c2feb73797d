import type { ReactNode } from 'react'
import { Bn } from '../../game29/brand/Bn'
import '../frame/kestaniPage.css'

/** States in English and Bengali that coins and items have no monetary value. */
export const CosmeticNotice = ({ testId, children }: { testId: string; children: ReactNode }) => (
  <p className="k29-notice" data-testid={testId}>
    <b>
      Cosmetic only · <Bn>কোনো নগদ মূল্য নেই</Bn>
    </b>{' '}
    {children}
  </p>
)
