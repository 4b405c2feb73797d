import { migratedImage } from './openDatabase'

/** Makes one database before any test runs: each that needs one opens a copy of it, and none sets up its own. */
export default async function prepareTests(): Promise<void> {
  await migratedImage()
}
