import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import type { UserItem } from '@/types/record'
import type { PodcastEpisode } from '@/types/search'
import { addTitledStep, getRecordTimeInfo } from '@/utils/rounds'
import { showMsg } from '@/utils/toast'
import { useRecordUpdate } from '@/views/records/useRecordUpdate'
import { EpisodeModal } from './EpisodeModal'
import { HeaderButton } from './HeaderButton'

/** Leads to a podcast's episodes; the one that is picked becomes the next step of the round. */
export function PodcastEpisodes({ item }: { item: UserItem }) {
  const update = useRecordUpdate()
  const t = useText()
  const [open, setOpen] = useState(false)
  const listened = async ({ title }: PodcastEpisode) => {
    if (!getRecordTimeInfo(item)[0]?.infinity) return showMsg(t('podcast_episode_need_infinity'))
    await update(item, (rounds) => addTitledStep(rounds, title))
  }
  return (
    <>
      <HeaderButton
        icon="playlist-play"
        title={t('podcast_episode_title')}
        onPress={() => setOpen(true)}
        testID="item-episodes"
      />
      <EpisodeModal
        did={item.did}
        visible={open}
        onClose={() => setOpen(false)}
        onSelect={listened}
      />
    </>
  )
}
