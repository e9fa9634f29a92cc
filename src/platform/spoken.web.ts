export const landmark = (role: 'main' | 'navigation', name?: string): object => ({
  role,
  'aria-label': name,
})

export const pressed = (on: boolean | undefined): object => ({ 'aria-pressed': on })

const speaker = document.createElement('div')
speaker.role = 'status'
speaker.style.cssText = 'position: fixed; top: 0; width: 1px; height: 1px; clip-path: inset(50%)'
document.body.append(speaker)

export function speak(text: string): void {
  // The same text again would be no change.
  speaker.textContent = speaker.textContent === text ? `${text}\u00A0` : text
}
