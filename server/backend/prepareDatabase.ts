// Runs during a build, because creating the empty database takes two seconds, which the first start then saves.
import { migratedImage } from './openDatabase'

await migratedImage()
process.exit(0)
