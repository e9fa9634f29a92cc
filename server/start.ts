import { buildApp, buildFolder, formerBuilds } from './app-bundle.js'
import { giveUp, launch, startStandIn, welcome } from './launch.js'

try {
  const outside = await startStandIn()
  // The browser tests start many servers on one build.
  const ready = process.env.BUNDLE_READY
  const build = ready || buildFolder()
  const builds = ready ? [ready] : [build, ...formerBuilds(build)]
  const address = await launch({ builds }, outside)
  let failure = ''
  if (!ready) {
    await buildApp(build).catch((error: unknown) => {
      // Phones go on, and whoever opens the app, when there is one from before.
      if (builds.length === 1) throw error
      failure = String(error)
    })
  }
  console.log(
    outside
      ? `In place of the outside sites answers the stand-in at ${outside.address}`
      : 'Without the internet, start it so: OUTSIDE=stand-in npm start',
  )
  welcome(address, outside?.guide)
  // Last, where it is seen.
  if (failure)
    console.error(`${failure}. Browsers get the one of before until a new start succeeds.`)
} catch (error) {
  giveUp(error)
}
