/** The bundles for the browser, Android and iOS, in `dist/`. */
import { runExpo } from '../server/tools.js'

process.exitCode = await runExpo(['export', '--platform', 'all'], { stdio: 'inherit' })
if (process.exitCode === 0 && !process.env.EXPO_PUBLIC_API_BASE) {
  console.warn(
    'The bundles for phones know no server: set EXPO_PUBLIC_API_BASE to its address, https://…/api',
  )
}
