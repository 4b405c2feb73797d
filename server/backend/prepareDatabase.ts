// Run beside a build, this takes the two seconds of setting up an empty database out of the first start.
import { migratedImage } from './openDatabase'

await migratedImage()
process.exit(0)
