// The first step of every npm command: names the required version of Node, instead of failing later with an error that
// nobody understands. It has to run in very old versions, so it uses only old syntax.
var version = process.versions.node
var numbers = version.split('.').map(Number)
var major = numbers[0]
var minor = numbers[1]
// The versions in package.json, which are those of Vite.
var isSupported = major === 20 ? minor >= 19 : major === 22 ? minor >= 12 : major > 22
if (!isSupported) {
  console.error(
    'Velmora 304 needs Node 20.19 or later (22.12 or later for Node 22), but this is Node ' +
      version +
      '. Install a newer one from https://nodejs.org.',
  )
  process.exit(1)
}
