import { createContext } from 'react'

/** Around a table that is shown and not played at: it neither calls for the focus nor keeps it. */
export const ShownTableContext = createContext(false)
