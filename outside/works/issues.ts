import { worksOf } from './work.js'

/** A magazine of our own making, which only WeRead has. */
export const issues = worksOf(
  'book',
  Array.from({ length: 24 }, (_, i) => {
    const year = 2023 + Math.floor(i / 12)
    const month = (i % 12) + 1
    return {
      id: 701 + i,
      title: `窗台 ${year} 年 ${month} 月号`,
      language: 'zh',
      date: `${year}-${String(month).padStart(2, '0')}-05`,
      genre: ['期刊'],
      by: ['《窗台》编辑部'],
      publisher: '窗台',
      synopsis: `第 ${i + 1} 期：六篇短文，一盆植物，还有读者来信。`,
      only: 'weread',
    }
  }),
)
