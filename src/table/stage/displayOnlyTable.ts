import { createContext } from 'react'

/** True for tables that are only displayed and not playable. They never take the focus. */
export const DisplayOnlyContext = createContext(false)
