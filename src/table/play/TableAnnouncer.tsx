import type { TableView } from '../../engine/view/tableView'
import { LiveRegion } from '../frame/LiveRegion'
import { useRuleProfile } from '../profile/useRuleProfile'
import { tableAnnouncements } from './tableAnnouncements'

interface TableAnnouncerProps {
  view: TableView
  announcesBids: boolean
}

/**
 * Announces everything that happens at the table to screen readers. Notices that show the same events are no live
 * regions themselves: each event would be announced several times, and in any order.
 */
export function TableAnnouncer({ view, announcesBids }: TableAnnouncerProps) {
  const { bidPanelWithoutValues: mustPassExplicitly, ownerOpensWithTrumpCardOnly } = useRuleProfile()
  const options = { announcesBids, mustPassExplicitly, ownerOpensWithTrumpCardOnly }
  return (
    <LiveRegion
      state={view}
      announcementsFor={(before, table) => tableAnnouncements(before, table, options)}
      label="Table"
      testId="table-words"
    />
  )
}
