import type { Input } from './input.js'

/** What WeChat says about its user, with the app's names for it. */
export const readWxInfo = (fields: Input) => ({
  openId: fields.text('openId', 100),
  unionid: fields.text('unionid', 100, ''),
  nickname: fields.text('nickname', 200, ''),
  headimgurl: fields.text('headimgurl', 1000, ''),
  sex: fields.count('sex', 0, 9, 0),
  province: fields.text('province', 100, ''),
  city: fields.text('city', 100, ''),
  country: fields.text('country', 100, ''),
})
