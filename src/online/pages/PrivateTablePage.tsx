import { useEffect, useLayoutEffect, useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform, emitPrivateTableCreate, emitPrivateTableJoin } from '../../shell/analytics/marketingEvents'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Panel } from '../../shell/controls/Panel'
import { LoadingState } from '../../shell/controls/states'
import { Tabs } from '../../shell/controls/Tabs'
import { onDestinationGone } from '../../shell/history/leaveGuard'
import { useMediaQuery } from '../../shell/hooks/useMediaQuery'
import { PORTRAIT_PHONE_QUERY } from '../../shell/overlays/portraitPages'
import { currentProduct } from '../../shell/product/product'
import { GuestCooldownGate } from '../cooldown/GuestCooldownGate'
import { takeAgreement } from '../invites/agreedInvitation'
import { inviteFriend } from '../invites/inviteFriend'
import { normalizeTableCode, validateJoinCode } from '../invites/joinCode'
import { CreateColumn } from '../privateTable/CreateColumn'
import { FlowPanel } from '../privateTable/FlowPanel'
import { InvitationPanel } from '../privateTable/InvitationPanel'
import { JoinColumn } from '../privateTable/JoinColumn'
import { LeaveOwnTable } from '../privateTable/LeaveOwnTable'
import { PreviewPanel } from '../privateTable/PreviewPanel'
import { canCreate, canJoin, hasFailed, isBeingSeated } from '../privateTable/privateTableState'
import type { TableLink } from '../privateTable/privateTableStore'
import { DEFAULT_TABLE_OPTIONS } from '../privateTable/tableOptions'
import { useJoiningPlayer } from '../privateTable/useJoiningPlayer'
import { usePrivateTable } from '../privateTable/usePrivateTable'
import { useRoomCodeInput } from '../privateTable/useRoomCodeInput'
import { useTableSharing } from '../privateTable/useTableSharing'
import { ReturnToTable } from '../returnToTable/ReturnToTable'
import { saveHostPreferences } from '../room/hostPreferences'
import { useLastPrivateRoom } from '../room/privateRoomSession'
import { SettingsButton } from '../room/SettingsButton'
import { goToLiveTable, readTableEntry } from '../room/tableHistory'
import { useReservedSeat } from '../room/useReservedSeat'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'
import { liveTablePath, waitingRoomPath } from '../waitingRoom/tablePaths'
import './PrivateTablePage.css'

/**
 * The page for creating or joining a private table. The key resets the page on every navigation, also when an invite is
 * accepted on this page.
 */
export function PrivateTablePage() {
  return <PrivateTable key={useLocation().key} />
}

function linkOf(invitesFriend: boolean, code: string, isRematch: boolean): TableLink | null {
  if (invitesFriend) return { purpose: 'invite' }
  return code ? { purpose: isRematch ? 'rematch' : 'invitation', code } : null
}

function PrivateTable() {
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const [invitedUserId] = useState(() => query.get('invite'))
  const [linkedCode] = useState(() => {
    const validation = validateJoinCode(query.get('join'))
    return validation.ok ? validation.normalised : ''
  })
  const [tab, setTab] = useState<'create' | 'join'>(query.get('tab') === 'join' || linkedCode ? 'join' : 'create')
  const [options, setOptions] = useState(DEFAULT_TABLE_OPTIONS)

  const { isRematch = false, cameFrom } = readTableEntry(useLocation().state)
  const player = useJoiningPlayer(isRematch)
  const { blockedBy } = player
  const { routes } = currentProduct()
  const socket = useGameSocket({ autoConnect: true })
  useAutoReconnect(socket)
  const { flow, proposedCode, table } = usePrivateTable(socket, {
    player,
    link: linkOf(invitedUserId !== null, linkedCode, isRematch),
    // A friend who cannot see the table yet takes no seat. Players of a rematch are expected and join at once.
    isVisible: !useMediaQuery(PORTRAIT_PHONE_QUERY) || isRematch,
    actions: {
      onSeated({ isHost, roomId, tableCode: code }) {
        const event = { platform: appPlatform(), app_version: APP_VERSION, user_state: 'signed_in' }
        if (!isHost) {
          emitPrivateTableJoin({ ...event, entry: code === linkedCode ? 'friend_invite' : 'code' })
          return
        }
        emitPrivateTableCreate({ ...event, voice_enabled: options.voice })
        saveHostPreferences({ roomId, fillsSeats: options.fill, opensVoice: options.voice })
        void inviteFriend(player, invitedUserId, { code, roomId })
      },
      onInviteToTable: (roomId) => void inviteFriend(player, invitedUserId, { code: roomId, roomId }),
      onOpenPage(roomId, hasMatch) {
        if (isRematch) {
          if (hasMatch) goToLiveTable(navigate, roomId, { cameFrom })
          else navigate(waitingRoomPath(roomId), { replace: true, state: { cameFrom } })
          return
        }
        // Removes the invite from the URL, or "back" would accept it again.
        if (invitedUserId || linkedCode) navigate(routes.privateTable, { replace: true })
        const path = hasMatch ? liveTablePath(roomId) : waitingRoomPath(roomId)
        navigate(path, { state: { cameFrom: routes.privateTable } })
      },
    },
  })
  useLayoutEffect(() => {
    if (flow.kind === 'leaves_table' && takeAgreement(flow.ownTable.roomId, flow.request.code)) table.leaveOwnTable()
  }, [flow, table])
  useEffect(
    () =>
      onDestinationGone((path) => {
        if (flow.kind === 'leaves_table' && normalizeTableCode(path) === flow.request.code) table.dismiss()
      }),
    [flow, table],
  )
  const reservedTable = useReservedSeat(socket, useLastPrivateRoom())
  const codeInput = useRoomCodeInput(linkedCode, flow, {
    join: (code) => table.join(code, reservedTable),
    dismiss: table.dismiss,
  })
  const isCreated = flow.kind === 'created'
  const isInProgress = !canCreate(flow)
  // The room code of the table at which the player already waits for a match, if there is one. Friends are invited to
  // that table instead of a new one.
  const openCode = isCreated
    ? proposedCode
    : reservedTable.kind === 'waiting' && !isInProgress
      ? reservedTable.roomId
      : null
  const code = openCode ?? proposedCode
  const sharing = useTableSharing(code)

  if (blockedBy) return <GuestCooldownGate row={blockedBy} onTimeUp={player.checkBlockAgain} />

  const hasLink = isBeingSeated(flow)
  const flowPanel = flow.kind !== 'idle' &&
    flow.kind !== 'awaiting_view' &&
    (flow.kind !== 'leaves_table' || hasLink) && (
      <FlowPanel
        flow={flow}
        onTryAgain={table.tryAgain}
        onLeaveOwnTable={table.leaveOwnTable}
        onDismiss={codeInput.dismiss}
      />
    )

  if (hasLink)
    return (
      <PremiumPageShell
        title={isRematch ? 'Get ready' : 'You are invited'}
        backTo={routes.lobby}
        backLabel="Lobby"
        testId="private-table-shell"
      >
        {isRematch && !hasFailed(flow) ? (
          <LoadingState text="Building new table…" />
        ) : (
          <InvitationPanel code={linkedCode} isRematch={isRematch}>
            {flowPanel || <LoadingState text="Taking your seat…" />}
            {hasFailed(flow) && <ReturnToTable table={reservedTable} />}
          </InvitationPanel>
        )}
      </PremiumPageShell>
    )

  const wantsToJoin = tab === 'join' || codeInput.text !== ''
  return (
    <PremiumPageShell
      title="Your Table, Your Rules"
      subtitle="Host a private room or join a friend's table"
      backTo={routes.lobby}
      backLabel="Lobby"
      testId="private-table-shell"
      actions={<SettingsButton testId="private-table-settings-action" />}
    >
      <div className="private-table" data-tab={tab} data-flow={flow.kind === 'awaiting_view' ? 'idle' : flow.kind}>
        {!isInProgress && <ReturnToTable table={reservedTable} isAmongTables />}
        <Panel className="private-table-form" data-testid="private-table-form-panel">
          <Tabs
            className="private-table-tabs"
            label="Ways to a table"
            selected={tab}
            onSelect={setTab}
            tabs={[
              { id: 'create', label: '+ Create Table', testId: 'private-table-tab-create' },
              { id: 'join', label: '→ Join with Code', testId: 'private-table-tab-join' },
            ]}
          />
          <CreateColumn
            // The code of the player's existing table is hidden, because the button beside the code creates another
            // table.
            code={code === proposedCode ? code : null}
            sharing={sharing}
            isCreated={isCreated}
            canCreate={canCreate(flow)}
            isSecondary={wantsToJoin}
            options={options}
            onChange={(change) => setOptions((currentOptions) => ({ ...currentOptions, ...change }))}
            onCreate={() => table.create(reservedTable)}
          />
          <JoinColumn
            code={codeInput.text}
            error={codeInput.error}
            canJoin={canJoin(flow)}
            isSecondary={!wantsToJoin}
            onEdit={codeInput.edit}
            onJoin={codeInput.join}
          />
          {flowPanel}
        </Panel>
        <PreviewPanel code={code} sharing={sharing} isOpen={openCode !== null} />
        {flow.kind === 'leaves_table' && (
          <LeaveOwnTable {...flow} onStay={codeInput.dismiss} onLeave={table.leaveOwnTable} />
        )}
      </div>
    </PremiumPageShell>
  )
}
