// Runs during a build, because creating the empty database takes two seconds, which the first start then saves.
import { emptyDatabaseImage } from './openDatabase'

await emptyDatabaseImage()
process.exit(0)
