import type { NoteFrameProps } from './NoteFrame'

/** An isolated page such as the app may frame other sites only without their cookies. */
const WITHOUT_COOKIES = { credentialless: 'true' }

export function NoteFrame({ source, width, height }: NoteFrameProps) {
  return (
    <iframe
      {...WITHOUT_COOKIES}
      title={'html' in source ? 'HTML' : source.uri}
      {...('html' in source ? { srcDoc: source.html } : { src: source.uri })}
      // No right at all: no script, no form, no window, no way out of the frame.
      sandbox=""
      referrerPolicy="no-referrer"
      style={{ border: 0, height, width }}
      data-testid="note-frame"
    />
  )
}
