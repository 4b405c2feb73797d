import { createContext, useContext } from 'react'
import { type TableRuleProfile, VELMORA304_TABLE_PROFILE } from './tableRuleProfile'

/** The rule profile of the game that is played. `PlayTable` provides it to all components of the table. */
export const RuleProfileContext = createContext<TableRuleProfile>(VELMORA304_TABLE_PROFILE)

export function useRuleProfile(): TableRuleProfile {
  return useContext(RuleProfileContext)
}
