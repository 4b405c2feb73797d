import { ABANDON_PENALTY_COINS } from '../../economy/catalogues/prices'
import { formatCount } from '../../shell/texts/numberTexts'

interface JoiningLeavesMatchProps {
  /** The code of the table that the player is about to join. Null for a new table. */
  code: string | null
  /** The code of the table at which the player's match is running. */
  ownCode: string
}

/** Tells the player that joining another table ends the running match. */
export const JoiningLeavesMatch = ({ code, ownCode }: JoiningLeavesMatchProps) => (
  <>
    {code ? (
      <>
        Joining table <strong translate="no">{code}</strong>
      </>
    ) : (
      'Opening a new table'
    )}{' '}
    leaves the match at your table <strong translate="no">{ownCode}</strong>. If you are signed in, this may cost{' '}
    {formatCount(ABANDON_PENALTY_COINS)} coins.
  </>
)
