/*
 * Lists the operator pages as a grid of link cards, for viewers whom the operator's gate
 * recognises as testers. Others get the gate panel inside the same frame, so the header and its
 * way back remain. The cards come from a shared list, and this page holds no state of its own.
 */
import { Chip } from '../../shell/controls/Card'
import { Link } from '../../shell/history/Link'
import { ConsoleFrame, ConsoleHeader } from '../frame/ConsoleFrame'
import { GatePanel } from '../gate/GatePanel'
import { useOperator } from '../gate/useOperator'
import { OPERATOR_DESTINATIONS } from '../hub/operatorDestinations'
import './FounderHub.css'

export function FounderHub() {
  const operator = useOperator()
  // Passes no backend call, unlike the dashboards, because the hub loads no data whose outcome
  // could affect access.
  const view = operator.viewOf('hub')
  return (
    <ConsoleFrame
      testId="founder-hub"
      header={
        <ConsoleHeader
          back={{ to: '/lobby', label: '← Lobby', testId: 'founder-hub-back' }}
          eyebrow="Operator"
          title="Founder Hub"
        >
          <Chip>Internal QA only</Chip>
        </ConsoleHeader>
      }
      footer={
        <footer className="v-bar console-foot" data-testid="founder-hub-footer">
          Append new destinations in OPERATOR_DESTINATIONS · grid auto-flows
        </footer>
      }
    >
      {view.kind === 'tester' ? <Destinations /> : <GatePanel page="hub" view={view} operator={operator} />}
    </ConsoleFrame>
  )
}

/**
 * `id` is both the React key and the end of the test ID, so it must be unique in the list.
 */
const Destinations = () => (
  <div className="v-body">
    <nav className="hub-grid" aria-label="Operator destinations" data-testid="founder-hub-grid">
      {OPERATOR_DESTINATIONS.map(({ id, to, eyebrow, title, description }) => (
        <Link key={id} to={to} className="v-card hub-card" data-lifts data-testid={`founder-hub-card-${id}`}>
          <span className="console-eyebrow">{eyebrow}</span>
          <strong className="v-heading">{title}</strong>
          <p>{description}</p>
          <Chip tone="gold">Open →</Chip>
        </Link>
      ))}
    </nav>
  </div>
)
