import { createContext, useContext, useMemo } from 'react'

/** The current product's test id prefix, for components that both products use. */
export const TestIdPrefixContext = createContext('')

/**
 * Returns a function that adds the product's prefix: `const id = useTestId()`, then `data-testid={id('profile-name')}`.
 */
export function useTestId(): (name: string) => string {
  const prefix = useContext(TestIdPrefixContext)
  return useMemo(() => (name) => `${prefix}${name}`, [prefix])
}
