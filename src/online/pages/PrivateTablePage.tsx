import { useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform, emitPrivateTableCreate, emitPrivateTableJoin } from '../../shell/analytics/marketingEvents'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Panel } from '../../shell/controls/Panel'
import { LoadingState } from '../../shell/controls/states'
import { Tabs } from '../../shell/controls/Tabs'
import { useMediaQuery } from '../../shell/hooks/useMediaQuery'
import { PORTRAIT_PHONE_QUERY } from '../../shell/overlays/OrientationGate'
import { currentProduct } from '../../shell/product/product'
import { GuestCooldownGate } from '../cooldown/GuestCooldownGate'
import { validateJoinCode } from '../invites/joinCode'
import { CreateColumn } from '../privateTable/CreateColumn'
import { FlowPanel } from '../privateTable/FlowPanel'
import { inviteFriend } from '../privateTable/inviteFriend'
import { JoinColumn } from '../privateTable/JoinColumn'
import { LeaveOwnTable } from '../privateTable/LeaveOwnTable'
import { PreviewPanel } from '../privateTable/PreviewPanel'
import { canCreate, canJoin, hasFailed, type TableIntent } from '../privateTable/privateTableFlow'
import { DEFAULT_TABLE_OPTIONS } from '../privateTable/tableOptions'
import { useJoiningPlayer } from '../privateTable/useJoiningPlayer'
import { usePrivateTableFlow } from '../privateTable/usePrivateTableFlow'
import { useRoomCodeInput } from '../privateTable/useRoomCodeInput'
import { useTableSharing } from '../privateTable/useTableSharing'
import { ReturnToTable } from '../returnToTable/ReturnToTable'
import { saveHostPreferences } from '../room/hostPreferences'
import { SettingsButton } from '../room/SettingsButton'
import { goToLiveTable, readTableEntry } from '../room/tableHistory'
import { useRunOnce } from '../socket/useRunOnce'
import { liveTablePath, waitingRoomPath } from '../waitingRoom/tablePaths'
import './PrivateTablePage.css'

/**
 * The page for creating or joining a private table. The key resets the page on every navigation, also when an invite is
 * accepted on this page.
 */
export function PrivateTablePage() {
  return <PrivateTable key={useLocation().key} />
}

function PrivateTable() {
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const [invitedUserId] = useState(() => query.get('invite'))
  const [linkedCode] = useState(() => {
    const validation = validateJoinCode(query.get('join'))
    return validation.ok ? validation.normalised : ''
  })
  /**
   * True while a player who has opened an invitation, or moves on to a rematch, gets a seat. Until the player asks for
   * another table, there is nothing to choose, and the code of a new table would only confuse.
   */
  const [isBeingSeated, setBeingSeated] = useState(linkedCode !== '' && invitedUserId === null)
  const [tab, setTab] = useState<TableIntent>(query.get('tab') === 'join' || linkedCode ? 'join' : 'create')
  const [options, setOptions] = useState(DEFAULT_TABLE_OPTIONS)

  const { leadsOn, cameFrom } = readTableEntry(useLocation().state)
  const player = useJoiningPlayer(leadsOn)
  const { blockedBy } = player
  const { routes } = currentProduct()
  const tableFlow = usePrivateTableFlow({
    player: player.joinIdentity,
    ownName: player.ownName,
    isIdentityReady: player.isKnown,
    isBlocked: blockedBy !== null,
    onSeated(intent, { roomId, code }) {
      const event = { platform: appPlatform(), app_version: APP_VERSION, user_state: 'signed_in' }
      if (intent === 'join') {
        emitPrivateTableJoin({ ...event, entry: code === linkedCode ? 'friend_invite' : 'code' })
        return
      }
      emitPrivateTableCreate({ ...event, voice_enabled: options.voice })
      saveHostPreferences({ roomId, fillsSeats: options.fill, opensVoice: options.voice })
      void inviteFriend(player, invitedUserId, { code, roomId })
    },
    isInvited: linkedCode !== '' && !leadsOn,
    onInviteToTable:
      invitedUserId === null
        ? undefined
        : (roomId) => void inviteFriend(player, invitedUserId, { code: roomId, roomId }),
    onOpenTable(roomId, hasMatch) {
      if (leadsOn) {
        if (hasMatch) goToLiveTable(navigate, roomId, { cameFrom })
        else navigate(waitingRoomPath(roomId), { replace: true, state: { cameFrom } })
        return
      }
      // Removes the invite from the URL, or "back" would accept it again.
      if (invitedUserId || linkedCode) navigate(routes.privateTable, { replace: true })
      const path = hasMatch ? liveTablePath(roomId) : waitingRoomPath(roomId)
      navigate(path, { state: { cameFrom: routes.privateTable } })
    },
  })
  const { flow, reservedTable, proposedCode, create, retryConnection } = tableFlow
  const codeInput = useRoomCodeInput(linkedCode, tableFlow)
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

  // A friend who cannot see the table yet takes no seat. Players of a rematch are expected and join at once.
  const isHidden = useMediaQuery(PORTRAIT_PHONE_QUERY) && !leadsOn
  useRunOnce(invitedUserId !== null && !isHidden, create)
  const latestJoin = useRef(codeInput.join)
  latestJoin.current = codeInput.join
  // Also joins after the connection was lost. React mounts components twice in development, so the join is delayed.
  const isJoinDue = isBeingSeated && !isHidden && flow.kind === 'idle'
  useEffect(() => {
    if (!isJoinDue) return
    const timer = setTimeout(() => latestJoin.current())
    return () => clearTimeout(timer)
  }, [isJoinDue])

  if (blockedBy) return <GuestCooldownGate row={blockedBy} onTimeUp={player.checkBlockAgain} />

  const flowPanel = flow.kind !== 'idle' && flow.kind !== 'leaves_table' && (
    <FlowPanel
      flow={flow}
      lastJoinCode={codeInput.lastTriedCode}
      isInvitation={isBeingSeated}
      onJoin={codeInput.join}
      onRetryConnection={retryConnection}
      onDismiss={() => {
        setBeingSeated(false)
        codeInput.dismiss()
      }}
    />
  )

  if (isBeingSeated)
    return (
      <PremiumPageShell
        title={leadsOn ? 'Get ready' : 'You are invited'}
        backTo={routes.lobby}
        backLabel="Lobby"
        testId="private-table-shell"
      >
        {leadsOn && !hasFailed(flow) ? (
          <LoadingState text="Building new table…" />
        ) : (
          <Panel className="private-table-invitation" data-testid="private-table-invitation">
            <p className="v-note">
              {leadsOn ? 'Your friends play on at the private table' : 'A friend invites you to the private table'}
            </p>
            <strong translate="no">{linkedCode}</strong>
            {flowPanel || <LoadingState text="Taking your seat…" />}
          </Panel>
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
      <div className="private-table" data-tab={tab} data-flow={flow.kind}>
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
            onCreate={create}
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
          <LeaveOwnTable {...flow} onStay={codeInput.dismiss} onLeave={tableFlow.leaveOwnTable} />
        )}
      </div>
    </PremiumPageShell>
  )
}
