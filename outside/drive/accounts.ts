import { createHash } from 'node:crypto'
import type { DriveEntry } from '@/platform/cloud-drive'
import { avatarPicture } from '../people/pictures.js'

/** What a file is made of: its name, which film it plays, and what the drive has made ready. */
interface Made {
  name: string
  /** The names of the entries inside; a folder has them. */
  entries?: Made[]
  category?: string
  film?: 'clip.webm' | 'episode.webm' | 'film.webm'
  /** Languages of the subtitles that the drive has found inside the video. */
  subtitles?: string[]
  /** The drive has not converted it yet. */
  raw?: boolean
  megabytes?: number
}

const folder = (name: string, entries: Made[]): Made => ({ name, entries })

const file = (name: string, category: string, megabytes: number): Made => ({
  name,
  category,
  megabytes,
})

const episode = (name: string): Made => ({ ...file(name, 'video', 640), film: 'episode.webm' })
const film = (name: string, more: Partial<Made> = {}): Made => ({
  ...file(name, 'video', 2350),
  film: 'film.webm',
  ...more,
})

const numbers = (last: number): number[] => Array.from({ length: last }, (_, i) => i + 1)
const two = (number: number): string => String(number).padStart(2, '0')

const SNOW = ['Snow', 'Embers', 'The.Path', 'Day.One', 'Feel.Her', 'The.Price', 'Convergence']

const SERIES = folder('剧集', [
  // Subtitles lie beside the episodes, and stand before them.
  folder(
    '北境邮差 第二季',
    numbers(8).flatMap((n) => [file(`第${n}集.ass`, 'others', 0.04), episode(`第${n}集.mp4`)]),
  ),
  folder(
    '最后生还者 S02',
    SNOW.map((title, i) => episode(`The.Last.of.Us.S02E${two(i + 1)}.${title}.mkv`)),
  ),
  folder('鱿鱼游戏', [
    ...numbers(7).map((n) => episode(`Squid.Game.S02E${two(n)}.mkv`)),
    ...numbers(6).map((n) => episode(`Squid.Game.S03E${two(n)}.mkv`)),
  ]),
  folder(
    '漫长的季节',
    numbers(12).map((n) => episode(`漫长的季节.E${two(n)}.mp4`)),
  ),
])

const FILMS = folder('电影', [
  film('La La Land (2016).mkv', { subtitles: ['chi', 'eng'] }),
  film('沙丘 (2021).mp4'),
  film('流浪地球2 (2023) 还在转码.mp4', { raw: true }),
  { ...file('预告片.mp4', 'video', 18), film: 'clip.webm' },
])

const OTHERS: Made[] = [
  folder(
    '手机相册',
    numbers(230).map((n) => file(`IMG_${String(n).padStart(4, '0')}.jpg`, 'image', 3.2)),
  ),
  folder(
    '英语课 100 讲',
    numbers(100).map((n) => ({
      ...file(`Lesson ${String(n).padStart(3, '0')}.mp4`, 'video', 85),
      film: 'clip.webm',
    })),
  ),
  folder('空文件夹', []),
  folder('名字特别特别长的文件夹，里面放着还没有来得及整理的各种旅行视频、照片和文稿', [
    film(
      '2019-08-12 从拉萨到林芝的路上下了一整天的雨，后来在山口看见了两道彩虹（未剪辑的完整版本，请勿删除）.mp4',
    ),
    film(`${'A_Very_Long_Name_Without_Any_Space_'.repeat(4)}final.mkv`),
  ]),
  file('读书笔记.docx', 'doc', 0.3),
  file('搬家清单.pdf', 'doc', 1.1),
  file('门口的猫.jpg', 'image', 4.6),
  file('旧硬盘.zip', 'zip', 18_400),
]

interface Drive {
  id: string
  entries: Made[]
}

export interface Account {
  /** What the app shows at each request once the user has let it in. */
  token: string
  name: string
  avatar: string
  backup?: Drive
  resource?: Drive
}

export const ACCOUNTS: Account[] = [
  {
    token: 'stand-in-drive-of-xiaoman',
    name: '小满的云盘',
    avatar: avatarPicture('leaf', 200),
    backup: {
      id: '9100001',
      entries: [folder('微信备份', [file('聊天记录.bak', 'others', 880)]), film('毕业典礼.mov')],
    },
    resource: { id: '9100002', entries: [SERIES, FILMS, ...OTHERS] },
  },
  {
    token: 'stand-in-drive-of-ayao',
    name: '阿遥',
    avatar: avatarPicture('wave', 330),
    resource: { id: '9200002', entries: [FILMS, folder('空文件夹', [])] },
  },
]

/** An entry with what it is made of, and the folder that holds it. */
export interface Stored {
  entry: DriveEntry
  made: Made
  parent: string
}

export const digestOf = (text: string): string => createHash('sha1').update(text).digest('hex')

function store({ id, entries }: Drive, parent = 'root'): Stored[] {
  return entries.flatMap((made) => {
    const { name, entries: inside, category, megabytes = 0 } = made
    const file_id = digestOf(`${id}/${parent}/${name}`).slice(0, 24)
    const common = { drive_id: id, file_id, name }
    if (inside) {
      const entry = { ...common, type: 'folder' }
      return [{ entry, made, parent }, ...store({ id, entries: inside }, file_id)]
    }
    // Files of one kind differ a little.
    const odd = Number.parseInt(file_id.slice(0, 4), 16)
    const size = Math.round(megabytes * (1 + odd / 400_000) * 1024 * 1024)
    return [{ entry: { ...common, type: 'file', category, size }, made, parent }]
  })
}

const drives = new Map<string, Stored[]>()

/** All that lies in a drive, folders before what they hold. */
export function storedIn(drive: Drive): Stored[] {
  const known = drives.get(drive.id) ?? store(drive)
  drives.set(drive.id, known)
  return known
}
