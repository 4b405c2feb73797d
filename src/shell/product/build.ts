import { currentProduct, type ProductId } from './product'

/** The version that players are told; the one of telemetry is `APP_VERSION`. */
const APP_BUILD_VERSION = '1.0.0'
/** When this build was made, so that a report names it. */
export const BUILD_STAMP = import.meta.env.VITE_BUILD_STAMP ?? 'unknown'

/** How each product names its version, alone and in a report. */
const VERSIONS: Readonly<Record<ProductId, { shown: string; named: string }>> = {
  velmora304: { shown: `v${APP_BUILD_VERSION}`, named: `Velmora 304 · v${APP_BUILD_VERSION}` },
  kestani29: { shown: 'Kestani 29 v1.0', named: 'Kestani 29 v1.0' },
}

export const versionLabel = () => VERSIONS[currentProduct().id].shown
export const buildInfoLine = () => `${VERSIONS[currentProduct().id].named} · build ${BUILD_STAMP}`
