import { createContext, useContext } from 'react'
import { type TableRuleProfile, VELMORA304_TABLE_PROFILE } from './tableRuleProfile'

/** Set by `PlayTable` for all components of the table. */
export const RuleProfileContext = createContext<TableRuleProfile>(VELMORA304_TABLE_PROFILE)

export function useRuleProfile(): TableRuleProfile {
  return useContext(RuleProfileContext)
}
