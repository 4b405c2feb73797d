/*
 * Renders the form for joining a table by its code. The column holds no state: typed text goes out
 * through `onEdit` and comes back as `code`, while the parent decides on `error` and `canJoin`.
 * Pressing Enter and pressing the button both end in `onJoin`.
 */
import { Button, ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { ColumnHeader } from './ColumnHeader'

type JoinColumnProps = {
  code: string
  /**
   * Null hides the message. A text also marks the input as invalid and links it to the message for
   * screen readers.
   */
  error: string | null
  /**
   * False disables the submit button, and browsers then ignore Enter in the input too, so `onJoin`
   * is not called.
   */
  canJoin: boolean
  /**
   * Makes the button green instead of gold and changes nothing else.
   */
  isSecondary: boolean
  /**
   * Gets the text exactly as typed. The input is controlled, so it shows an edit only once the
   * parent passes it back as `code`.
   */
  onEdit: (text: string) => void
  onJoin: () => void
}

export function JoinColumn({ code, error, canJoin, isSecondary, onEdit, onJoin }: JoinColumnProps) {
  return (
    <form
      className="private-table-column private-table-joining"
      data-testid="private-table-tab-join-panel"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        onJoin()
      }}
    >
      <ColumnHeader
        emblem="↪"
        eyebrow="Private Room · Join"
        title="Join with code"
        text="Type the 6-character code your host shared."
        testId="private-table-join-design-header"
      />
      <p className="v-note private-table-join-caption">Got a friend's code?</p>
      <input
        className="v-input private-table-code-input"
        value={code}
        placeholder="ABCDEF"
        aria-label="Table code"
        aria-invalid={error ? true : undefined}
        aria-describedby={error ? 'private-table-join-error' : undefined}
        autoCapitalize="characters"
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
        enterKeyHint="go"
        data-testid="private-table-join-code-input"
        onChange={({ target }) => onEdit(target.value)}
      />
      <p className="v-note private-table-hint">Codes are not case-sensitive</p>
      {error && (
        <p
          id="private-table-join-error"
          className="v-note private-table-join-error"
          role="alert"
          data-testid="private-table-join-error"
        >
          {error}
        </p>
      )}
      <div className="private-table-actions">
        <ButtonLink to={currentProduct().routes.lobby}>Cancel</ButtonLink>
        <Button
          type="submit"
          tone={isSecondary ? 'green' : 'gold'}
          disabled={!canJoin}
          aria-disabled={!canJoin}
          data-testid="private-table-join-action"
        >
          Join Table
        </Button>
      </div>
    </form>
  )
}
