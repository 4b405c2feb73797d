import { useId, useState } from 'react'
import { ComingSoon, SwitchRow } from './OptionFields'
import type { TableOptions } from './tableOptions'

type AdvancedOptionsProps = { options: TableOptions; onChange: (change: Partial<TableOptions>) => void }

export function AdvancedOptions({ options, onChange }: AdvancedOptionsProps) {
  const [isOpen, setIsOpen] = useState(false)
  const noteId = useId()
  return (
    <div className="private-table-advanced" data-testid="private-table-advanced-drawer" data-open={isOpen}>
      <button
        type="button"
        className="v-link private-table-advanced-toggle"
        aria-expanded={isOpen}
        data-testid="private-table-advanced-toggle"
        onClick={() => setIsOpen(!isOpen)}
      >
        Advanced options <span aria-hidden="true">▾</span>
      </button>
      {isOpen && (
        <div className="private-table-advanced-content">
          <div className="v-field">
            <span>
              <label htmlFor={noteId}>Lobby note (optional)</label>
              <ComingSoon />
            </span>
            <textarea
              id={noteId}
              className="v-input"
              rows={2}
              maxLength={160}
              value={options.note}
              data-testid="private-table-lobby-note"
              onChange={({ target }) => onChange({ note: target.value })}
            />
          </div>
          <SwitchRow
            name="Public discoverability"
            description="Let others find this table in the casual pool"
            isComingSoon
            checked={options.pub}
            onChange={(pub) => onChange({ pub })}
          />
          <SwitchRow
            name="Spectators allowed"
            description="Friends can watch (cards hidden)"
            isComingSoon
            checked={options.spec}
            onChange={(spec) => onChange({ spec })}
          />
          <SwitchRow
            name="Voice chat"
            description="Push-to-talk during play"
            checked={options.voice}
            onChange={(voice) => onChange({ voice })}
          />
        </div>
      )}
    </div>
  )
}
