import type paths from './icon-paths.json'

/** The icons that the app carries; `npm run icons` adds others. */
export type IconName = keyof typeof paths
