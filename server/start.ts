import { buildApp, buildFolder } from './app-bundle.js'
import { giveUp, launch, startStandIn, welcome } from './launch.js'

try {
  const outside = await startStandIn()
  // The browser tests start many servers on one build.
  const ready = process.env.BUNDLE_READY
  const appFolder = ready || buildFolder()
  const address = await launch({ appFolder }, outside)
  if (!ready) await buildApp(appFolder)
  console.log(
    outside
      ? `In place of the outside sites answers the stand-in at ${outside.address}`
      : 'Without the internet, start it so: OUTSIDE=stand-in npm start',
  )
  welcome(address, outside?.guide)
} catch (error) {
  giveUp(error)
}
