import { Button, ButtonLink } from '../../shell/controls/Button'
import { Field } from '../../shell/controls/Field'
import { currentProduct } from '../../shell/product/product'
import { FILL_WITH_BOTS_AFTER_MS } from '../room/hostPreferences'
import { AdvancedOptions } from './AdvancedOptions'
import { ColumnHeader } from './ColumnHeader'
import { ComingSoon, SelectField, SwitchRow } from './OptionFields'
import { CodeChip, CompactShareRow } from './ShareControls'
import { AI_FILLERS, MATCH_LENGTHS, type TableOptions } from './tableOptions'
import type { TableSharing } from './useTableSharing'

type CreateColumnProps = {
  /** The room code of the new table. */
  code: string | null
  sharing: TableSharing
  isCreated: boolean
  canCreate: boolean
  /**
   * True if the player is about to join a table instead of creating one. The "create" button is then less prominent.
   */
  isSecondary: boolean
  options: TableOptions
  onChange: (change: Partial<TableOptions>) => void
  onCreate: () => void
}

export function CreateColumn(props: CreateColumnProps) {
  const { code, sharing, isCreated, canCreate, isSecondary, options, onChange, onCreate } = props
  return (
    <form
      className="private-table-column private-table-creating"
      data-testid="private-table-tab-create-panel"
      onSubmit={(event) => {
        event.preventDefault()
        onCreate()
      }}
    >
      <ColumnHeader
        emblem="✦"
        eyebrow="Private Room · Host"
        title="Start a new room"
        text="We generate a private 6-character code. Share it to fill all four seats."
        testId="private-table-create-design-header"
      />
      {code && <CodeChip code={code} sharing={sharing} isCreated={isCreated} />}
      {isCreated && <CompactShareRow sharing={sharing} />}
      <fieldset className="private-table-style">
        <legend>
          Table style <ComingSoon />
        </legend>
        <Field
          label="Table name"
          className="private-table-name"
          value={options.name}
          maxLength={40}
          autoComplete="off"
          data-testid="private-table-name-input"
          onChange={({ target }) => onChange({ name: target.value })}
        />
        <SelectField
          label="Match length"
          choices={MATCH_LENGTHS}
          value={options.matchLength}
          onChange={(matchLength) => onChange({ matchLength })}
          testId="private-table-match-length"
        />
        <SelectField
          label="AI Fillers"
          choices={AI_FILLERS}
          value={options.fillers}
          onChange={(fillers) => onChange({ fillers })}
          testId="private-table-bot-fillers"
        />
      </fieldset>
      <SwitchRow
        name="Auto-fill empty seats"
        description={`Add AI players after ${FILL_WITH_BOTS_AFTER_MS / 1000}s if friends haven't joined`}
        checked={options.fill}
        onChange={(fill) => onChange({ fill })}
        testId="private-table-primary-toggle"
      />
      <AdvancedOptions options={options} onChange={onChange} />
      <div className="private-table-actions">
        <ButtonLink to={currentProduct().routes.lobby}>Cancel</ButtonLink>
        <Button
          type="submit"
          tone={isSecondary ? 'green' : 'gold'}
          disabled={!canCreate}
          aria-disabled={!canCreate}
          data-testid="private-table-create-action"
        >
          Create & Open
        </Button>
      </div>
    </form>
  )
}
