/** Named exports, so that the build can remove the rest of the package, which is four times as large. */
export { captureException, init } from '@sentry/browser'
