/*
 * Imitates a ticket seller's signed interface, where a new caller needs two requests. One without
 * the token cookie gets an error whose `Set-Cookie` headers carry the token; the next must send
 * both cookies back and a signature made with that token. Then the search looks among stage works
 * and concerts, and other `mtop.damai` calls get a success with empty data.
 */
import { createHash } from 'node:crypto'
import { DAMAI_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { runOf } from '../runs.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, pageOf, type Site, type SiteRequest } from '../site.js'

const md5 = (text: string): string => createHash('md5').update(text).digest('hex')

const TOKEN = md5('stand-in')

const cookie = (name: string, value: string): string =>
  `${name}=${value};Path=/;Domain=damai.cn;Max-Age=604800;SameSite=None;Secure`

/** What a caller without a token gets is the token. */
function handOutToken() {
  const answer = json({ ret: ['FAIL_SYS_TOKEN_EMPTY::令牌为空'], data: {} })
  const expires = Date.now() + 60 * 60_000
  const cookies = [cookie('_m_h5_tk', `${TOKEN}_${expires}`), cookie('_m_h5_tk_enc', md5(TOKEN))]
  return { ...answer, headers: { 'Set-Cookie': cookies } }
}

function isSigned({ query, headers }: SiteRequest): boolean {
  // The order counts, since the signature is the MD5 of these four joined by `&`. `data` goes in
  // as the text that the query holds, not as parsed JSON, so a caller must sign the very string it
  // sends.
  const parts = [TOKEN, query.get('t'), query.get('appKey'), query.get('data')]
  return /_m_h5_tk_enc=/.test(headers.cookie ?? '') && query.get('sign') === md5(parts.join('&'))
}

export const damai: Site = {
  name: 'damai',
  bases: [DAMAI_BASE],
  answer(request) {
    const { path, query, headers } = request
    const [, api] = /^\/h5\/(mtop\.damai\.[\w.]+)\/1\.0\/$/.exec(path) ?? []
    if (!api) return undefined
    if (!headers.cookie?.includes(`_m_h5_tk=${TOKEN}`)) return handOutToken()
    if (!isSigned(request)) return json({ ret: ['FAIL_SYS_ILLEGAL_ACCESS::非法请求'], data: {} })
    if (!api.endsWith('wireless.search.search'))
      return json({ ret: ['SUCCESS::调用成功'], data: {} })

    const { keyword, pageIndex, pageSize } = JSON.parse(query.get('data') ?? '{}')
    const found = find(String(keyword), ofKind('stage', 'concert'))
    // Pages count from 1. Only the first place where a title has the keyword exactly as typed is
    // highlighted.
    const projectInfo = pageOf(found, pageIndex, pageSize).map((work) => ({
      id: String(idAt(780_000_000, work)),
      name: work.title.replace(keyword, `<span class="highlight">${keyword}</span>`),
      verticalPic: `//img.alicdn.com/bao/uploaded/${coverName(work)}.jpg`,
      actores: work.cast ? `主演：${work.cast.join('；')}` : '',
      showTime: runOf(work),
      venueName: work.publisher,
    }))
    return json({ api, v: '1.0', ret: ['SUCCESS::调用成功'], data: { projectInfo } })
  },
}
