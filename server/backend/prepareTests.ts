import { migratedImage } from './openDatabase'

/** Before any test runs: each that needs a database opens a copy of this one, and none sets up its own. */
export default async function prepareTests(): Promise<void> {
  await migratedImage()
}
