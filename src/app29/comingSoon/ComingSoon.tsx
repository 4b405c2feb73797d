import type { ReactNode } from 'react'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { ButtonLink } from '../../shell/controls/Button'
import { Panel } from '../../shell/controls/Panel'
import { PRODUCTS } from '../../shell/product/product'
import '../frame/kestaniPage.css'
import './ComingSoon.css'

type NextStep = 'lobby' | 'quickplay'

const NEXT_STEPS: Record<NextStep, { label: string; to: string }> = {
  lobby: { label: 'Back to Lobby', to: PRODUCTS.kestani29.routes.lobby },
  quickplay: { label: 'Try Quick Play', to: PRODUCTS.kestani29.routes.play },
}

type ComingSoonProps = {
  /** Short code of the page in class names and test ids, such as "pt" for the private table. */
  code: string
  testId: string
  title: string
  /** Shown between title and text. */
  description?: ReactNode
  children: ReactNode
  /** Links to other pages. The first link is the primary button. */
  nextSteps: readonly [NextStep, NextStep]
  /** Shown below the links. */
  footer?: ReactNode
}

/** Announces a planned feature, and links to features that are available already. */
export const ComingSoon = ({ code, testId, title, description, children, nextSteps, footer }: ComingSoonProps) => (
  <Panel className={`k29-soon k29-${code}-empty`} aria-label="Multiplayer rooms coming soon" data-testid={testId}>
    <div className="k29-soon-words">
      <Kestani29Coin29 />
      <h3 className="v-heading k29-ruled">{title}</h3>
      {description}
      <p className="k29-soon-text">{children}</p>
      <Bn as="p">ইতিমধ্যে Quick Play খেলুন — বটদের সাথে।</Bn>
      <div className="v-ways">
        {nextSteps.map((nextStep, index) => (
          <ButtonLink
            key={nextStep}
            to={NEXT_STEPS[nextStep].to}
            tone={index === 0 ? 'gold' : undefined}
            data-testid={`kestani29-${code}-cta-${nextStep}`}
          >
            {NEXT_STEPS[nextStep].label}
          </ButtonLink>
        ))}
      </div>
    </div>
    {footer}
  </Panel>
)
