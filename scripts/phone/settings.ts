export const BUNDLES = process.env.PHONE_BUNDLES ?? 'dist'

/** The app's server as the phone bundles know it. */
export const HOST = 'nomra.example'
