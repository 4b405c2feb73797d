import { currentProduct } from './product'

/** The version that players are told; the one of telemetry is `APP_VERSION`. */
export const APP_BUILD_VERSION = '1.0.0'
/** When this build was made, so that a report names it. */
export const BUILD_STAMP = import.meta.env.VITE_BUILD_STAMP ?? 'unknown'

export const buildInfoLine = () => `${currentProduct().name} · v${APP_BUILD_VERSION} · build ${BUILD_STAMP}`
