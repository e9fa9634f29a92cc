/*
 * Checks on a small map where the wheels start and how the lower names follow an upper one.
 */
import { describe, expect, it } from 'vitest'
import { type AreaMap, firstArea, fitArea } from './areas'

describe('area wheels', () => {
  const areas: AreaMap = {
    北京市: { 北京市: ['东城区', '朝阳区'] },
    上海市: { 上海市: ['黄浦区', '徐汇区'] },
    吉林省: { 长春市: ['朝阳区', '南关区'], 吉林市: ['昌邑区'] },
  }

  it('first show Shanghai, or the first province there is', () => {
    expect(firstArea(areas)).toEqual(['上海市', '上海市', '黄浦区'])
    expect(firstArea({ 海南省: { 海口市: ['秀英区'] } })).toEqual(['海南省', '海口市', '秀英区'])
  })

  it('keep a lower name that still exists and else take the first', () => {
    // 朝阳区 also exists in 长春市, so it survives although its city had to be replaced.
    expect(fitArea(areas, ['吉林省', '北京市', '朝阳区'])).toEqual(['吉林省', '长春市', '朝阳区'])
    expect(fitArea(areas, ['吉林省', '吉林市', '朝阳区'])).toEqual(['吉林省', '吉林市', '昌邑区'])
  })
})
