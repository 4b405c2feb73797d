import { createContext, useContext, useMemo } from 'react'

/** What a product sets before the test ids of a body that both products show. */
export const TestIdPrefixContext = createContext('')

/** `const id = useTestId()`, then `data-testid={id('profile-name')}`. */
export function useTestId(): (name: string) => string {
  const prefix = useContext(TestIdPrefixContext)
  return useMemo(() => (name) => `${prefix}${name}`, [prefix])
}
