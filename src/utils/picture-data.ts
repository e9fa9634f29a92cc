const starts = (bytes: Uint8Array, text: string, at = 0): boolean =>
  String.fromCharCode(...bytes.subarray(at, at + text.length)) === text

/** What kind of picture a file begins as; null for anything but these three. */
export function pictureKindOf(bytes: Uint8Array): 'jpg' | 'png' | 'webp' | null {
  if (starts(bytes, '\xff\xd8\xff')) return 'jpg'
  if (starts(bytes, '\x89PNG\r\n\x1a\n')) return 'png'
  return starts(bytes, 'RIFF') && starts(bytes, 'WEBP', 8) ? 'webp' : null
}

/** The bytes of a Base64 text, or of a "data:" address; fails for anything else. */
export function bytesOfBase64(text: string): Uint8Array<ArrayBuffer> {
  const data = atob(text.replace(/^data:[^,]*,/, ''))
  const bytes = new Uint8Array(data.length)
  for (let i = 0; i < data.length; i++) bytes[i] = data.charCodeAt(i)
  return bytes
}
