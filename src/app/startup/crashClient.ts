/** By name, so that the build leaves out the rest of the package, which is four times as large. */
export { captureException, init } from '@sentry/browser'
