import { currentProduct, type ProductId } from './product'

/** Version shown to players. Telemetry uses `APP_VERSION`. */
const APP_BUILD_VERSION = '1.0.0'
/** Build time, included in problem reports. */
export const BUILD_STAMP = import.meta.env.VITE_BUILD_STAMP ?? 'unknown'

/** Version text of each product: on its own, and with the product's name for problem reports. */
const VERSIONS: Readonly<Record<ProductId, { shown: string; named: string }>> = {
  velmora304: { shown: `v${APP_BUILD_VERSION}`, named: `Velmora 304 · v${APP_BUILD_VERSION}` },
  kestani29: { shown: 'Kestani 29 v1.0', named: 'Kestani 29 v1.0' },
}

export const versionLabel = () => VERSIONS[currentProduct().id].shown
export const buildInfoLine = () => `${VERSIONS[currentProduct().id].named} · build ${BUILD_STAMP}`
