/**
 * Exports only the functions in use. The build can then remove the rest of the package, which is four times as large.
 */
export { captureException, init } from '@sentry/browser'
