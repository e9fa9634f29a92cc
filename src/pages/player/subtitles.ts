import { parseTextStream, tokenizeVTTCue, type VTTNode } from 'media-captions'

export interface Cue {
  start: number
  end: number
  text: string
}

/** SubRip lacks the first line and writes the parts of a second in another way. */
const toWebVtt = (text: string): string =>
  /^\s*WEBVTT/.test(text) ? text : `WEBVTT\n\n${text.replace(/(:\d\d),(\d{3})/g, '$1.$2')}`

const plain = (nodes: readonly VTTNode[]): string =>
  nodes.map((node) => (node.type === 'text' ? node.data : plain(node.children))).join('')

/** Line by line as they are asked for: the time that a stream takes grows with all that waits in it. */
function streamLines(text: string): ReadableStream<string> {
  const lines = text.split(/\r\n|\r|\n/).values()
  return new ReadableStream({
    pull(controller) {
      const { value, done } = lines.next()
      if (done) controller.close()
      else controller.enqueue(value)
    },
  })
}

/** Many times what is said in the longest film. */
const MOST_SIGNS = 5_000_000

/** What is said when, in order. */
export async function readSubtitles(file: string): Promise<Cue[]> {
  if (file.length > MOST_SIGNS) throw new Error('the subtitles are too long')
  const { cues } = await parseTextStream(streamLines(toWebVtt(file.replace(/^\uFEFF/, ''))))
  return cues.map((cue) => ({
    start: cue.startTime,
    end: cue.endTime,
    // Some files place a line with marks in braces.
    text: plain(tokenizeVTTCue(cue))
      .replace(/\{\\[^{}]*\}/g, '')
      .trim(),
  }))
}

/** From where the film comes, which serves pages too. */
export async function fetchSubtitles(address: string): Promise<Cue[]> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`the subtitles answered ${answer.status}`)
  return readSubtitles(await answer.text())
}

export const linesAt = (cues: readonly Cue[], seconds: number): string =>
  cues
    .filter(({ start, end }) => start <= seconds && seconds < end)
    .map(({ text }) => text)
    .join('\n')

const LANGUAGES: [names: RegExp, title: string][] = [
  [/^(chi|zho|zh|cn|chs|cht)/i, '中文'],
  [/^en/i, 'English'],
  [/^(jpn|ja|jp)/i, '日本語'],
  [/^(kor|ko)/i, '한국어'],
]

/** A language in its own words; one without a name here keeps the drive's. */
export const languageTitle = (language: string): string =>
  LANGUAGES.find(([names]) => names.test(language))?.[1] ?? language
