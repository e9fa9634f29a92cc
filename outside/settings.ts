/**
 * Keys that the stand-in accepts, for the builds that work with it: a catalogue without its key
 * answers nothing. What the environment sets already stays.
 */
const SETTINGS = {
  TMDB_API_KEY: '0123456789abcdef0123456789abcdef',
}

export function setStandInKeys(): void {
  for (const [name, value] of Object.entries(SETTINGS)) {
    process.env[`EXPO_PUBLIC_${name}`] ||= value
  }
}
