import { registerRootComponent } from 'expo'
import { drawHomeWidgets } from '@/widgets/home-widgets'
import { RootScreen } from './RootScreen'

/**
 * The interface kit has a page of its own for looking at its pieces. Release builds are without it;
 * "1" shows it in the place of the app, "beside" keeps it at the address /#showcase.
 */
const showcase = process.env.EXPO_PUBLIC_SHOWCASE
const place = globalThis.location?.hash
const atShowcase = showcase === 'beside' && place === '#showcase'

if (process.env.EXPO_PUBLIC_BENCH === '1' && place === '#bench') {
  // The measurements run in a page without the app's screens.
  void import('@/bench/page').then(({ runBench }) => runBench())
} else if (showcase === '1' || atShowcase) {
  void import('./ShowcaseRoot').then(({ ShowcaseRoot }) => registerRootComponent(ShowcaseRoot))
} else {
  drawHomeWidgets()
  registerRootComponent(RootScreen)
}
