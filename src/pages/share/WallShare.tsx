/*
 * Provides two pages that show works as a wall of covers: one for the person's list, one for a
 * year or month. Both share the same choices and settings sheet. The list is at hand in an atom,
 * whereas the year is read from the database first, and its page is not ready until that read has
 * settled.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { personalItemAtom } from '@/state/hand-over'
import { widgetConfigAtom, widgetDataAtom } from '@/state/statistics'
import { useTheme } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import { showLoading, showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { AnnuallyShare } from '@/views/posters/wall/AnnuallyShare'
import { ItemSection, type WallChoices } from '@/views/posters/wall/ItemSection'
import { layOutWall } from '@/views/posters/wall/wall-layout'
import {
  readYearShare,
  type SharedYear,
  summaryLines,
  type YearShare as YearData,
} from '@/views/posters/wall/year-share'
import { useNmUser } from '@/views/user-context'
import { SharePage } from './SharePage'
import { WallSettings } from './WallSettings'

/** The choices, which last as long as the screen, and the sheet for them. */
function useWallChoices() {
  const { dark } = useTheme()
  // The app's theme sets only the first value; switching it later leaves the choice as it is.
  const [choices, onChange] = useState<WallChoices>({
    itemNum: 5,
    orientation: 'normal',
    shareTheme: dark ? 'dark' : 'light',
  })
  const settings = (sheet: { visible: boolean; close: () => void }) => (
    <WallSettings {...sheet} choices={choices} onChange={onChange} />
  )
  return { choices, settings }
}

/** The works of the person's list. */
export function WallShare() {
  const t = useText()
  const works = useAtomValue(personalItemAtom)
  const { choices, settings } = useWallChoices()
  // What the layout leaves out is counted in a note below the card, and there is no note when left
  // is 0.
  const { left } = layOutWall(works, choices.itemNum, choices.orientation)
  return (
    <SharePage
      name={`Nomra ${t('record')} ${DateFormatter()}`}
      settings={settings}
      note={left > 0 ? t('share_shared_list_rest', { count: left }) : undefined}
    >
      <ItemSection works={works} {...choices} />
    </SharePage>
  )
}

/**
 * Stands in after a failed read, so the page becomes ready with an empty wall instead of waiting
 * on.
 */
const NOTHING: YearData = { works: [], fiveStars: 0, notes: 0, topLabel: '' }

/** What ended in a year or a month. */
export function YearShare({ year, month }: SharedYear) {
  const t = useText()
  const database = useDatabase()
  const { id: uid } = useNmUser()
  const { choices, settings } = useWallChoices()
  const statistics = useAtomValue(widgetDataAtom)
  const { theme } = useAtomValue(widgetConfigAtom)
  const [data, setData] = useState<YearData | null>(null)

  // Cleanup runs before the next read starts, so the loading sign goes off and then on again. The
  // catch turns a failure into null, which lets one then handle both outcomes.
  useEffect(() => {
    let wanted = true
    showLoading(true)
    readYearShare(database, String(uid), { year, month })
      .catch((error: unknown) => {
        console.warn('[year poster]:', error)
        if (wanted) showMsg(t('share_failed'))
        return null
      })
      .then((read) => {
        // A read that was overtaken by another period or by leaving the page must not replace
        // newer data or hide the loading sign of its successor.
        if (!wanted) return
        setData(read ?? NOTHING)
        showLoading(false)
      })
    return () => {
      wanted = false
      showLoading(false)
    }
  }, [database, uid, year, month, t])

  // March 2024 is named "Nomra 2024-03"; without a month just the year remains.
  return (
    <SharePage
      name={`Nomra ${year}${month ? `-${String(month).padStart(2, '0')}` : ''}`}
      ready={data !== null}
      settings={settings}
    >
      <AnnuallyShare
        {...choices}
        year={year}
        month={month}
        works={data?.works ?? []}
        lines={data ? summaryLines({ year, month }, data, statistics, theme) : []}
      />
    </SharePage>
  )
}
