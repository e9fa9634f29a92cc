import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Loading } from '@/kit/Loading'
import { PageMessage } from '@/kit/PageMessage'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import type { RootParams } from '@/types/routes'
import { NotePage } from './NotePage'
import { useComments } from './useComments'
import { useShownNote } from './useShownNote'

/** One note of any user, with its comments and likes. */
export function FeedScreen() {
  const params = useParams('Feed')
  return <OpenedNote key={params.feed.id} opened={params} />
}

export function OpenedNote({ opened }: { opened: RootParams['Feed'] }) {
  const t = useText()
  const shown = useShownNote(opened)
  const comments = useComments(opened.feed.id)
  const { note, failed, reload } = shown
  if (note) return <NotePage {...shown} note={note} discussion={comments} />
  const retry = () => {
    void reload()
    void comments.commentPages.load()
  }
  return (
    <Screen title={t('statistic_feed')}>
      {failed ? (
        <PageMessage icon="file-question-outline" title={t('note_missing')} testID="note-missing">
          <Button title={t('loading_again')} onPress={retry} testID="note-retry" />
        </PageMessage>
      ) : (
        <Loading />
      )}
    </Screen>
  )
}
