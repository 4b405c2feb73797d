// Creates the empty database during a build, which saves two seconds at the first start.
import { emptyDatabaseImage } from './openDatabase'

await emptyDatabaseImage()
process.exit(0)
