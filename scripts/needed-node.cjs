/** Runs before everything else: an older Node would end in a stack trace. */
const { satisfies } = require('semver')
const { engines } = require('../package.json')

if (!satisfies(process.version, engines.node)) {
  console.error(`Nomra needs Node ${engines.node}, and this is ${process.version}.`)
  process.exit(1)
}
