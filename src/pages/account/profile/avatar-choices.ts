interface AvatarChoice {
  /** Reads the same in every language. */
  name: string
  /** A colour or a picture's address, as the profile keeps it. */
  value: string
}

/** The cell for a picture of one's own shows that picture. */
const UPLOAD: AvatarChoice = { name: '上传', value: '#fff' }

const AVATAR_COLORS: readonly AvatarChoice[] = [
  UPLOAD,
  { name: '银朱', value: '#DD3B44' },
  { name: '竹月', value: '#2578B5' },
  { name: '水貂', value: '#949C97' },
  { name: '豆青', value: '#96CE54' },
  { name: '雌黄', value: '#FFC64B' },
  { name: '胭脂', value: '#9D2933' },
  { name: 'Nomra', value: '#40618F' },
  { name: '绿沈', value: '#0C8918' },
  { name: '赭石', value: '#845A33' },
  { name: '浅血', value: '#EACDD1' },
  { name: '春兰', value: '#7BA1A8' },
  { name: '浅棕', value: '#E1DBCD' },
  { name: '鹅卵', value: '#D1E3DB' },
  { name: '胡粉', value: '#FFF2DF' },
]

/** What the upload cell shows at first; the picture from WeChat has a cell of its own. */
export const ownPicture = (avatar: string, weChatPicture = ''): string =>
  avatar === weChatPicture ? '' : avatar

export interface AvatarCell extends AvatarChoice {
  upload: boolean
  selected: boolean
}

/** The cells to choose from. A picture that came with WeChat takes the place of the first colour. */
export function avatarCells(avatar: string, own: string, weChatPicture = ''): AvatarCell[] {
  const [upload, first, ...colors] = AVATAR_COLORS
  const second = weChatPicture ? { name: '微信', value: weChatPicture } : first
  return [{ ...upload, value: own }, second, ...colors].map((choice, index) => ({
    ...choice,
    upload: index === 0,
    selected: choice.value === avatar,
  }))
}
