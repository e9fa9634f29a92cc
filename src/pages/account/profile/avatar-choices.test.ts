/*
 * Checks which cells are marked for a given avatar and what stands in the second place, with
 * `ownPicture` feeding `avatarCells` as on the screen.
 */
import { expect, test } from 'vitest'
import { avatarCells, ownPicture } from './avatar-choices'

const WECHAT = 'https://wx.example/head.png'
const OWN = 'https://own.example/avatar.jpg'

// A listed colour marks two cells, since `ownPicture` hands that colour to the upload cell too.
test.each([
  ['nobody has chosen one yet', '', undefined, ['上传'], '银朱'],
  ['a colour of the list', '#DD3B44', undefined, ['上传', '银朱'], '银朱'],
  ['the picture from WeChat', WECHAT, WECHAT, ['微信'], '微信'],
  ['a picture of their own beside one from WeChat', OWN, WECHAT, ['上传'], '微信'],
])('marks the avatar: %s', (_case, avatar, weChatPicture, selected, second) => {
  const cells = avatarCells(avatar, ownPicture(avatar, weChatPicture), weChatPicture)
  expect(cells).toHaveLength(15)
  expect(cells[1].name).toBe(second)
  expect(cells.filter((cell) => cell.selected).map(({ name }) => name)).toEqual(selected)
})
