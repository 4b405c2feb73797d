import { createContext, useContext } from 'react'
import { type TableRuleProfile, VELMORA304_TABLE_PROFILE } from './tableRuleProfile'

/** `PlayTable` gives its profile to everything on the table. */
export const RuleProfileContext = createContext<TableRuleProfile>(VELMORA304_TABLE_PROFILE)

export function useRuleProfile(): TableRuleProfile {
  return useContext(RuleProfileContext)
}
