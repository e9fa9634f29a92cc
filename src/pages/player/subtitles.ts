import { parseText, tokenizeVTTCue, type VTTNode } from 'media-captions'
import { httpRequest } from '@/platform/http'

export interface Cue {
  start: number
  end: number
  text: string
}

const kindOf = (text: string): 'vtt' | 'srt' | 'ssa' => {
  if (/^\s*WEBVTT/.test(text)) return 'vtt'
  return /^\s*\[Script Info\]/i.test(text) ? 'ssa' : 'srt'
}

const plain = (nodes: readonly VTTNode[]): string =>
  nodes.map((node) => (node.type === 'text' ? node.data : plain(node.children))).join('')

/** What is said when, in order; of any of the usual forms. */
export async function readSubtitles(file: string): Promise<Cue[]> {
  const text = file.replace(/^\uFEFF/, '')
  const { cues } = await parseText(text, { type: kindOf(text) })
  return cues.map((cue) => ({
    start: cue.startTime,
    end: cue.endTime,
    // Some files place a line with marks in braces.
    text: plain(tokenizeVTTCue(cue))
      .replace(/\{\\[^}]*\}/g, '')
      .trim(),
  }))
}

export async function fetchSubtitles(address: string): Promise<Cue[]> {
  const answer = await httpRequest(address)
  if (answer.status !== 200) throw new Error(`the subtitles answered ${answer.status}`)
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
