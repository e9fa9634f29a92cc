/*
 * Holds the cast of made-up users, with the host first. Each entry gives a name, an avatar, a
 * number of works, a span of years and the kinds of work the person goes for. The short kind lists
 * are building blocks that the person helper flattens into one array, and recordsOf in records.ts
 * reads the result to decide which works somebody keeps and since when.
 */
import type { Kind } from '../works/work.js'
import { avatarPicture } from './pictures.js'

export interface Person {
  /**
   * Acts as a key: notes and posts refer to their authors by this exact text, and recordsOf builds
   * the person's Dice from it. Change a name here and the notes and posts that use it must follow.
   */
  name: string
  /** A colour or a picture's address. */
  avatar: string
  /** How many works they keep, and of which kinds. */
  keeps: number
  /**
   * Limits only the works picked at random. A work the person has a note on is kept whatever its
   * kind.
   */
  kinds: Kind[]
  /** For how many years. */
  years: number
}

const READER: Kind[] = ['book']
const VIEWER: Kind[] = ['film', 'series']
const LISTENER: Kind[] = ['podcast', 'album', 'drama']
const GOER: Kind[] = ['stage', 'concert']
const PLAYER: Kind[] = ['game', 'script']
/**
 * Lists ten kinds. Audiobooks and courses are not among them, so even somebody with ALL gets those
 * only through a note.
 */
const ALL: Kind[] = [...READER, ...VIEWER, ...LISTENER, ...GOER, ...PLAYER]

/**
 * Takes the kind lists as trailing arguments and joins them into a new array: READER and LISTENER
 * give book, podcast, album and drama. The shared lists themselves are left untouched.
 */
const person = (
  name: string,
  avatar: string,
  keeps: number,
  years: number,
  ...kinds: Kind[][]
): Person => ({ name, avatar, keeps, years, kinds: kinds.flat() })

/** Whoever tries the app signs in as the first one. */
export const HOST = { name: '小满', email: 'xiaoman@example.com' }

/**
 * The host has to stay at the top, and takes the name from HOST so that the two cannot drift
 * apart. The numbers after the avatar are works kept, then years: 132 and 7 for the host.
 */
export const persons: Person[] = [
  person(HOST.name, avatarPicture('leaf', 96), 132, 7, ALL),
  person('山月', avatarPicture('moon', 226), 58, 6, READER, VIEWER, GOER),
  person('不吃香菜的猫', avatarPicture('cat', 18), 64, 5, READER, VIEWER, LISTENER),
  person('阿川', '#3E7CB1', 40, 4, VIEWER, PLAYER),
  person('Momo', avatarPicture('bear', 338), 36, 3, READER, LISTENER),
  person('半糖去冰', '#E08E45', 30, 2, VIEWER, LISTENER),
  person('老周看片', '#5B5F97', 56, 8, VIEWER),
  person('kiki在读书', avatarPicture('book', 12), 46, 5, READER),
  person('雾岛', '#6C7A89', 34, 3, VIEWER, LISTENER),
  person('一只企鹅', '#2A9D8F', 28, 2, PLAYER, VIEWER),
  person('Ethan W.', '#264653', 32, 4, VIEWER, PLAYER, READER),
  person('青柠', avatarPicture('leaf', 140), 38, 3, GOER, LISTENER),
  person('周末影院', avatarPicture('wave', 200), 50, 6, VIEWER),
  person('木木夕', '#B56576', 26, 2, READER, GOER),
  person('地铁阅读者', avatarPicture('book', 190), 44, 5, READER),
  person('Luna', avatarPicture('moon', 280), 30, 3, VIEWER, LISTENER),
  person('豆沙包', '#C8553D', 24, 1, VIEWER, READER),
  person('晚安便利店', avatarPicture('cup', 250), 34, 4, LISTENER, READER),
  person('橘子汽水', '#F4A261', 28, 2, LISTENER, GOER, VIEWER),
  person('三点半', '#457B9D', 22, 1, READER, PLAYER),
  person('海盐', avatarPicture('wave', 176), 32, 3, GOER, VIEWER),
  person('无花果', '#7B2D26', 26, 2, READER),
  person('程序员老吴', '#1D3557', 38, 6, LISTENER, PLAYER, READER),
  person('Sophie L.', avatarPicture('cat', 300), 34, 4, READER, VIEWER),
  person('二两茶', avatarPicture('cup', 80), 30, 5, READER, GOER),
  person('冬眠的熊', avatarPicture('bear', 30), 24, 2, VIEWER, PLAYER),
  person('阿May', '#E76F8A', 28, 3, GOER, VIEWER),
  person('火锅不要辣', '#D62828', 22, 1, VIEWER),
  person('十一', '#3D405B', 26, 3, READER, LISTENER),
  person('钟摆', '#81B29A', 20, 2, LISTENER),
  person('白噪音', avatarPicture('wave', 260), 30, 4, LISTENER),
  person('饭团', '#8D99AE', 18, 1, VIEWER, PLAYER),
  person('Kite', '#00798C', 24, 2, PLAYER),
  person('旧书摊', avatarPicture('book', 36), 48, 9, READER),
  person('甜甜圈星球', avatarPicture('bear', 310), 20, 1, VIEWER, LISTENER),
  person('后排左三', '#6D597A', 30, 4, GOER),
  person('梧桐', '#588157', 28, 3, READER, VIEWER),
  person('早睡冠军', avatarPicture('moon', 240), 18, 1, LISTENER, READER),
  person('鲸落', '#1B4965', 26, 2, VIEWER, READER),
  person('Noah', '#9C6644', 22, 2, PLAYER, LISTENER),
  person('番茄炒蛋', '#E63946', 24, 2, VIEWER),
  person('云上的邮差', avatarPicture('wave', 210), 30, 5, READER, VIEWER),
  person('玻璃糖', '#B5838D', 20, 1, LISTENER, VIEWER),
  person('只玩简单模式', avatarPicture('cat', 160), 34, 4, PLAYER),
  person('长跑的阿杰', '#2B9348', 26, 3, LISTENER, READER),
  person('胶片机', '#44403C', 42, 7, VIEWER),
  person('小柒', '#F28482', 20, 1, GOER, VIEWER),
  person('今天也没写完作业', avatarPicture('cup', 340), 18, 1, VIEWER, PLAYER),
  person('灯塔水母', '#4361EE', 24, 2, READER, LISTENER),
  person('Marta', avatarPicture('leaf', 60), 28, 3, READER, VIEWER),
  person('麦芽糖', '#BC6C25', 16, 1, VIEWER),
  person('慢车', '#52796F', 26, 4, READER, GOER),
]
