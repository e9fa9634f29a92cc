const FADE_MS = 200

let tellGone = () => {}

export const splashGone = new Promise<void>((resolve) => {
  tellGone = resolve
})

/** The page itself draws the splash, so that it shows before any script has loaded. */
export async function hideSplash(): Promise<void> {
  const splash = document.getElementById('splash')
  if (splash) {
    splash.style.opacity = '0'
    await new Promise((resolve) => setTimeout(resolve, FADE_MS))
    splash.remove()
  }
  tellGone()
}
