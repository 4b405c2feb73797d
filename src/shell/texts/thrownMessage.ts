/** What a thrown value says of itself, or these words when it says nothing. */
export const thrownMessage = (thrown: unknown, otherwise: string): string =>
  (thrown instanceof Error && thrown.message) || otherwise
