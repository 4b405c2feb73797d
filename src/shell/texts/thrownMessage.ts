/** Returns the message of a thrown value, or `otherwise` if it has none. */
export const thrownMessage = (thrown: unknown, otherwise: string): string =>
  (thrown instanceof Error && thrown.message) || otherwise
