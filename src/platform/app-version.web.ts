/*
 * Takes the version from the app configuration that is imported here.
 */
import app from '../../app.json'

export const appVersion = (): string | null => app.expo.version
