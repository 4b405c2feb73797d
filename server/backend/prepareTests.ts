import { emptyDatabaseImage } from './openDatabase'

/** Creates the empty database once, before all tests. Tests open copies of it. */
export default async function prepareTests(): Promise<void> {
  await emptyDatabaseImage()
}
