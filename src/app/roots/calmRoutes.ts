import type { Product } from '../../shell/product/product'

/** Returns the paths of a product's pages on which a dialog can appear without interrupting the player. */
export function calmRoutes({ routes }: Product): readonly string[] {
  const { home, play, signIn, phoneSignIn, guestPlay, onboarding, tutorial, ...calm } = routes
  return Object.values(calm)
}
