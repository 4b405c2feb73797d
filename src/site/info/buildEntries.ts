import { APP_BUILD_VERSION, BUILD_STAMP } from '../../shell/product/build'

/** What a build card tells of the running build. */
export const buildEntries = (testIds: { version?: string; stamp?: string }) => [
  { label: 'App version', value: `v${APP_BUILD_VERSION}`, valueTestId: testIds.version },
  { label: 'Build', value: BUILD_STAMP, valueTestId: testIds.stamp },
]
