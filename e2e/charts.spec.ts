/*
 * Checks that the figures of the charts agree with the lists they open, first for a month and then
 * for a year. The records hold rounds of reading and watching at fixed dates of 2026, and the
 * clock is set to 20 May of that year after signing in. One reading is deleted on the way, so the
 * figures after that step count one less than the records say.
 */
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, test } from './app.js'

test('a figure leads to what it counts, and both follow a change', async ({ app, server }) => {
  const grant = await enter(server, 'charts')
  // Noon in China keeps the date the same in many other time zones too.
  const at = (day: string) => Date.parse(`${day}T12:00+08:00`)
  // A round without an end keeps etime undefined, and JSON.stringify then leaves the field out.
  const round = (stime: string, etime?: string, ...steps: string[]) => ({
    stime: new Date(at(stime)).toISOString(),
    etime: etime && new Date(at(etime)).toISOString(),
    stepInfo: steps.map((day, i) => ({ step: i + 1, time: new Date(at(day)).toISOString() })),
  })
  // The dates of the work are those of its first round. With no end, Date.parse('') is NaN, which
  // becomes 0.
  const work = (title: string, type: number, ...rounds: ReturnType<typeof round>[]) => ({
    id: rowId(grant, title),
    title,
    type,
    created_at: at('2026-04-20'),
    stime: Date.parse(rounds[0]?.stime ?? ''),
    etime: Date.parse(rounds[0]?.etime ?? '') || 0,
    time_info: JSON.stringify(rounds),
  })
  await addRecord(server, grant, {
    user_items: [
      work('novel', 1, round('2026-05-10', '2026-05-12'), round('2026-05-02', '2026-05-05')),
      work('film', 2, round('2026-05-15', '2026-05-15')),
      work('series', 2, round('2026-05-16', undefined, '2026-05-16', '2026-05-17')),
      work('winter', 2, round('2026-01-09', '2026-01-09')),
      work('spring', 1, round('2026-04-09', '2026-04-09')),
    ],
    feeds: [
      {
        id: rowId(grant, 'note'),
        user_item_id: rowId(grant, 'winter'),
        content: 'Still cold.',
        created_at: at('2026-05-18'),
      },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'charts')
  await app.clock.install({ time: at('2026-05-20') })
  await app.reload()
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('year').dblclick()

  const total = app.getByTestId('achievement-total')
  // May has two ends of novel and one of film, which makes 3; April has one with spring, hence 2
  // more than before. The active days are the 2nd, 5th, 10th, 12th and 15th to 18th, 8 in all.
  await expect(total).toHaveText('3')
  await expect(app.getByTestId('achievement-delta')).toHaveAccessibleName('比上期多 2')
  await expect(app.getByRole('img', { name: '2026年5月 · 活跃 8 天' })).toBeVisible()
  const rows = app.getByTestId('monthly-list').getByTestId('home-list-item')
  // Covered pages may still have a back button in the document, so only the visible one is taken.
  const back = () => app.getByTestId('header-back').filter({ visible: true }).click()
  // Each row names a figure and then the works behind it. With no titles, as for review-new, the
  // name must end in 0 and the list be empty: the works were all created in April.
  for (const [figure, ...titles] of [
    ['review-done', 'film', 'novel', 'novel'],
    ['review-doing', 'series'],
    ['review-progress', 'series'],
    ['review-new'],
    ['category-movie', 'film'],
  ]) {
    const cell = app.getByTestId(figure ?? '')
    await expect(cell).toHaveAccessibleName(new RegExp(` ${titles.length}条?$`))
    await cell.dblclick()
    await expect(rows).toHaveText(titles.map((title) => new RegExp(title)))
    await back()
  }
  await app.getByTestId('review-notes').click()
  await expect(app.getByTestId('note-list')).toContainText('Still cold.')
  await back()

  // The second reading goes, the first one stays.
  await app.getByTestId('review-done').click()
  // The novel is listed twice, and this mark tells its second reading from the first.
  await rows.filter({ hasText: '二刷' }).click()
  await app.getByTestId('item-more').click()
  await app
    .getByTestId(/^action-sheet-option/)
    .last()
    .click()
  await app.getByTestId('alert-confirm').click()
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await back()
  await expect(rows).toHaveText([/film/, /novel/])
  await back()
  await expect(total).toHaveText('2')

  await app.getByTestId('charts-mode').dblclick()
  // The year has the remaining reading of novel, film, winter and spring; series has no end and
  // does not count. Films are film and winter, so 2.
  await expect(total).toHaveText('4')
  await expect(app.getByTestId('category-movie')).toHaveAccessibleName('影视 2')
  await expect(app.getByTestId('trend-summary')).toHaveText('5 月 · 最高产月份')
  await app.getByTestId('trend-month-1').dblclick()
  await expect(app.getByTestId('trend-summary')).toHaveText('1 月')
  await expect(app.getByTestId('trend-month-1')).toHaveAccessibleName('一月 1')
  await app.getByTestId('charts-period').click()
  // On this wheel the year before is one row down, as the 2025 below shows, while in the calendar
  // it is one row up.
  await app.getByTestId('period-year').press('ArrowDown')
  await app.getByTestId('period-picker-confirm').click()
  await expect(total).toHaveText('0')
  // A past year goes on with its last month.
  await app.getByTestId('charts-mode').click()
  await expect(app.getByTestId('charts-period')).toHaveText('2025-12')
  // Two quick taps count as one.
  await app.waitForTimeout(300)
  // Back to years, so that opening the charts anew can show that this choice was kept. The period
  // is not kept: the total is that of 2026 again.
  await app.getByTestId('charts-mode').click()

  // Years come first from now on.
  await back()
  await app.getByTestId('person-charts').click()
  await expect(total).toHaveText('4')
})
