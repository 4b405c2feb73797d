/**
 * Lets the player choose an account at the provider. Otherwise Google signs in the account that was used last, which may
 * be another person's on a shared device.
 */
export const ACCOUNT_CHOICE = { prompt: 'select_account' }
