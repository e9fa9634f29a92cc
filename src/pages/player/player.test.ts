import { expect, it, vi } from 'vitest'
import type { DriveVideo } from '@/platform/cloud-drive'
import { findFilm, startPlace } from './film'
import { linesAt, readSubtitles } from './subtitles'

const getVideoInfo = vi.hoisted(() => vi.fn<() => Promise<DriveVideo>>())
vi.mock('@/services/cloud-drive', () => ({ AliPanSDK: { getVideoInfo } }))

it('plays the last stream that is ready, also of a film without subtitles', async () => {
  getVideoInfo.mockResolvedValue({
    video_preview_play_info: {
      live_transcoding_task_list: [
        { status: 'finished', url: 'small' },
        { status: 'finished', url: 'large' },
        { status: 'running', url: 'largest' },
        { status: 'finished' },
      ],
      live_transcoding_subtitle_task_list: null,
    },
  })
  expect(await findFilm('drive', 'film')).toEqual({ address: 'large', subtitles: [] })
})

it.each([
  ['90', 1500, 90],
  [1494.9, 1500, 1494.9],
  ['1495', 1500, 0],
  ['1700', 1500, 0],
  ['90', 0, 90],
  [undefined, 1500, 0],
  ['soon', 1500, 0],
  [-3, 1500, 0],
])('a video that was left at %s of %d seconds goes on at %d', (cursor, length, place) => {
  expect(startPlace(cursor, length)).toBe(place)
})

it.each([
  ['WebVTT', 'WEBVTT\n\n00:01.000 --> 00:02.500\n<v Ann>Tom &amp; <i>I</i>\nwait\n'],
  ['SubRip', '\uFEFF1\r\n00:00:01,000 --> 00:00:02,500\r\n{\\an8}Tom & <i>I</i>\r\nwait\r\n'],
])('reads subtitles as %s', async (_name, file) => {
  const cues = await readSubtitles(file)
  expect([0.9, 1, 2.4, 2.5].map((time) => linesAt(cues, time))).toEqual([
    '',
    'Tom & I\nwait',
    'Tom & I\nwait',
    '',
  ])
})

it('reads long subtitles without delay, and none without end', async () => {
  const long = Array.from({ length: 40_000 }, () => '00:01.000 --> 00:02.000\n字\n').join('\n')
  const marks = `00:01.000 --> 00:02.000\n${'{\\'.repeat(100_000)}`
  expect(await readSubtitles(`WEBVTT\n\n${long}`)).toHaveLength(40_000)
  expect(await readSubtitles(`WEBVTT\n\n${marks}`)).toHaveLength(1)
  await expect(readSubtitles('字'.repeat(50_000_000))).rejects.toThrow('too long')
})
