import { findChineseFonts } from '../scripts/chromium.js'
import { buildApp } from '../server/app-bundle.js'

/** Builds the app of the tests once for all of them, with the page of the interface kit in it. */
export default async function build(): Promise<void> {
  findChineseFonts()
  process.env.BUNDLE_READY = await buildApp()
}
