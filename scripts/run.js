// `node scripts/run.js start`: in words that even an old Node can read, so that it can say that it is too old.
const version = process.versions.node
const [major, minor] = version.split('.').map(Number)
const isCurrent = (major === 20 && minor >= 19) || (major === 22 && minor >= 13) || major > 22
if (isCurrent) {
  import(`./${process.argv.splice(2, 1)[0]}.js`)
} else {
  console.error(`Groundtally needs Node 20.19, 22.13 or newer; this is ${version}.`)
  process.exitCode = 1
}
