/*
 * Fills the place of an operator page with a card until the gate's view is `tester`. The page and
 * the kind of view select an entry of `GATE_SCREENS`, which supplies the title, the text and an
 * optional action. `GateControl` turns that action into a link or a button, and the buttons call
 * back into the `operator` object that the parent passes in.
 */
import { useState } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { Spinner } from '../../shell/controls/Spinner'
import { GATE_SCREENS, type GateScreen } from './gateScreens'
import type { OperatorPage, OperatorView } from './operatorGate'
import type { Operator } from './useOperator'
import '../../shell/controls/layout.css'
import './GatePanel.css'

type GatePanelProps = { page: OperatorPage; view: OperatorView; operator: Operator }

/** Shown instead of a console to users without access, and while access is being checked. */
export function GatePanel({ page, view, operator }: GatePanelProps) {
  // The table is partial, so the lookup can give `undefined`, and the card is then left out just
  // as for a tester. `operatorGate` doesn't return the kinds that a page lacks: the hub, for
  // example, gets `refused` instead of `signed-out`.
  const screen = view.kind === 'tester' ? undefined : GATE_SCREENS[page][view.kind]
  if (!screen) return null
  const isLoading = view.kind === 'loading'
  return (
    <div className="v-body">
      <Card className="gate-panel" data-testid={screen.testId} role={isLoading ? 'status' : undefined}>
        {isLoading && <Spinner />}
        {screen.title && <h2 className="v-heading">{screen.title}</h2>}
        <p>
          {view.kind === 'slow' && <span className="gate-reason">{view.text} </span>}
          {screen.text}
        </p>
        <GateControl action={screen.action} operator={operator} />
      </Card>
    </div>
  )
}

function GateControl({ action, operator }: { action: GateScreen['action']; operator: Operator }) {
  const [isLeaving, setLeaving] = useState(false)
  // A screen without an action, such as the loading screen, lands in the `undefined` case.
  switch (action?.kind) {
    case undefined:
      return null
    case 'link':
      return (
        <ButtonLink tone="gold" to={action.to} data-testid={action.testId}>
          {action.label}
        </ButtonLink>
      )
    case 'check-again':
      return (
        <Button tone="gold" onClick={operator.checkAgain}>
          Try again
        </Button>
      )
    case 'sign-out':
      return (
        <Button
          tone="gold"
          busy={isLeaving}
          data-testid={action.testId}
          onClick={async () => {
            setLeaving(true)
            // A failed sign-out is swallowed so that the navigation below still runs. The busy
            // state is not reset, because the page is about to be replaced.
            await operator.signOut().catch(() => {})
            // A full page load discards all state of the expired session.
            window.location.assign(action.to)
          }}
        >
          Sign out & retry
        </Button>
      )
  }
}
