import '../settings.js'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { AliPanSDK } from '@/services/cloud-drive'
import { Alert, type AlertOptions } from '@/utils/overlays'
import { type Outside, startOutside } from '../server.js'

const drive = AliPanSDK
if (!drive) throw new Error('the settings name no drive')

let outside: Outside
const reach = globalThis.fetch

beforeAll(async () => {
  outside = await startOutside()
  return () => outside.stop()
})

beforeEach(() => {
  vi.spyOn(globalThis, 'fetch').mockImplementation((address, init) => {
    const { host, pathname, search } = new URL(String(address))
    const headers = { ...Object.fromEntries(new Headers(init?.headers)), 'X-Outside-Host': host }
    return reach(outside.address + pathname + search, { ...init, headers })
  })
})

/** Answers the next question by the button's text; without one it closes the dialog. */
function answerWith(choice?: string): void {
  Alert.setHost({
    show(options: AlertOptions) {
      options.onClose?.()
      options.buttons?.find(({ text }) => text === choice)?.onPress?.()
    },
    hide() {},
  })
}

const query = "category = 'video'"

it('is closed until the user lets the app in', async () => {
  await expect(drive.getUserInfo()).rejects.toThrow('not been let')
  answerWith()
  await expect(drive.authorize()).rejects.toThrow('not let the app')
  await expect(drive.getDriveInfo()).rejects.toThrow('not been let')

  answerWith('阿遥')
  const account = await drive.authorize()
  expect(account).toEqual({ name: '阿遥', avatar: expect.stringMatching(/^https:/) })
  expect(await drive.getUserInfo()).toEqual(account)
  expect(await drive.getDriveInfo()).toMatchObject({ backup_drive_id: '' })
})

it('hands out folders by pages, and films in parts from an address that runs out', async () => {
  answerWith('小满的云盘')
  await drive.authorize()
  const { resource_drive_id: id = '' } = await drive.getDriveInfo()
  const top = await drive.getFiles(id, 'root', null)
  const idOf = (name: string) => top.items.find((entry) => entry.name === name)?.file_id ?? ''

  const sizes: number[] = []
  let marker: string | null = null
  do {
    const page = await drive.getFiles(id, idOf('手机相册'), marker)
    sizes.push(page.items.length)
    marker = page.next_marker || null
  } while (marker)
  expect(sizes).toEqual([100, 100, 30])
  expect((await drive.getFiles(id, idOf('英语课 100 讲'), null)).items).toHaveLength(100)

  const films = await drive.getFiles(id, idOf('电影'), null)
  const [film] = films.items
  const videos = (await drive.getVideos(null, query, null)).items
  expect(videos.every(({ category }) => category === 'video')).toBe(true)

  const { video_preview_play_info: info } = await drive.getVideoInfo(id, film.file_id)
  const url = info?.live_transcoding_task_list?.[0]?.url ?? ''
  expect(new URL(url).origin).toBe(outside.address)
  const part = await reach(url, { headers: { Range: 'bytes=100-199' } })
  expect([part.status, part.headers.get('content-range')?.split('/')[0]]).toEqual([
    206,
    'bytes 100-199',
  ])
  expect((await part.arrayBuffer()).byteLength).toBe(100)
  const lines = info?.live_transcoding_subtitle_task_list?.[1]?.url ?? ''
  expect(await (await reach(lines)).text()).toContain('It is 01:09:50')

  await reach(`${outside.address}/films/end`, { method: 'POST' })
  expect((await reach(url)).status).toBe(403)

  await drive.updateVideoInfo(id, film.file_id, '1325')
  const places = await (await reach(`${outside.address}/places`)).json()
  expect(places).toEqual([{ drive_id: id, file_id: film.file_id, name: film.name, cursor: '1325' }])
})
