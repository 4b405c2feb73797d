/*
 * Asks for confirmation before the player leaves a match for the settings page. A press on the
 * hidden button opens the question; staying closes it, and only the second button navigates away.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '../../shell/controls/Button'
import { PRODUCTS } from '../../shell/product/product'
import { TableQuestion } from '../../table/question/TableQuestion'

/** Stands beside the table, whose gear presses it: the settings are another page, and a match does not outlive its own. */
export function KestaniTableSettings() {
  const [isAsking, setAsking] = useState(false)
  const navigate = useNavigate()
  // Shared by the Stay button and the question's own `onStay`, so both ways of staying end in the
  // same state.
  const stay = () => setAsking(false)
  // The `hidden` attribute keeps the button out of sight and out of the tab order, but a click
  // made from code still reaches its handler.
  return (
    <>
      <button type="button" hidden data-testid="gprm-k29-pt-settings" onClick={() => setAsking(true)}>
        Settings
      </button>
      {isAsking && (
        <TableQuestion
          testId="k29-settings-question"
          title="Leave the table for the settings?"
          body="This match ends here, and the next one begins anew."
          stayLabel="Stay"
          onStay={stay}
          takesEscape
        >
          <div className="table-question__ways">
            <Button tone="gold" data-testid="k29-settings-question-stay" onClick={stay}>
              Stay
            </Button>
            <Button
              data-testid="k29-settings-question-open"
              onClick={() => navigate(PRODUCTS.kestani29.routes.settings)}
            >
              Open settings
            </Button>
          </div>
        </TableQuestion>
      )}
    </>
  )
}
