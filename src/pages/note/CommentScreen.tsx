import { useFocusEffect } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useCallback, useRef, useState } from 'react'
import { Button } from '@/kit/Button'
import { idOf, withoutShown } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import type { RefreshState } from '@/kit/lists/refresh'
import { KeyboardTrackingView } from '@/kit/overlays/KeyboardTrackingView'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { useAlone } from '@/kit/useAlone'
import { useParams } from '@/kit/useParams'
import { getComments } from '@/services/comments'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { FeedComment } from '@/types/community'
import { CommentField } from './CommentField'
import { addToCount } from './comment-count'
import { sendComment } from './send-comment'
import { targetOf } from './threads'

const PAGE_SIZE = 50
const LIKE = 1

/** The comments of a note in one line, without its text. */
export function CommentScreen() {
  const styles = useStyles()
  const { feed, focus = false } = useParams('Comment')
  const author = useAtomValue(userInfoAtom)
  const [comments, setComments] = useState<readonly FeedComment[]>([])
  const [state, setState] = useState<RefreshState>('Idle')
  const [text, setText] = useState('')
  /** The comment that the next one answers. */
  const [answered, setAnswered] = useState<FeedComment | null>(null)
  const cursor = useRef('')
  /** The answer to an earlier question does not hold them. */
  const sentMeanwhile = useRef<FeedComment[]>([])
  const { alone } = useAlone()
  const answersOther = answered !== null && answered.owner !== author.uid

  useFocusEffect(useCallback(() => setState('Refreshing'), []))

  const load = async (from: string) => {
    if (from === '') sentMeanwhile.current = []
    const { list, nextCursor, hasMore, failed } = await getComments(feed.id, from, PAGE_SIZE)
    if (failed) {
      setState('Failure')
      return
    }
    cursor.current = nextCursor
    const sent = withoutShown(list, sentMeanwhile.current, idOf)
    setComments((held) => [...(from === '' ? sent : held), ...list])
    setState(hasMore ? 'CanLoadMore' : 'NoMoreData')
  }

  const choose = (comment: FeedComment | null) => {
    setText('')
    setAnswered(comment)
  }

  const send = () =>
    alone(async () => {
      const content = text.trim()
      if (content === '') return
      const comment = await sendComment(feed.id, content, answered && targetOf(answered), author)
      if (!comment) return
      const sent = { ...comment, replyToNickName: answered?.nickname ?? '' }
      sentMeanwhile.current.unshift(sent)
      setComments((held) => [sent, ...withoutShown([sent], held, idOf)])
      addToCount(feed.id, 1, state === 'NoMoreData' ? comments.length : undefined)
      setText((now) => (now === text ? '' : now))
    })

  const textOf = ({ type, nickname: name, replyToNickName, content }: FeedComment): string => {
    if (type === LIKE) return `${name} 喜欢`
    const whom = replyToNickName === feed.nickname ? '' : replyToNickName
    return `${name}${whom && ` 回复 ${whom}`}: ${content.trim()}`
  }

  return (
    <Screen
      title="评论"
      rightComponent={
        answersOther && (
          <Button
            kind="plain"
            title="取消回复"
            onPress={() => choose(null)}
            testID="comment-cancel"
          />
        )
      }
      testID="comment-screen"
    >
      <RefreshListView
        data={comments}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <Press style={styles.row} onPress={() => choose(item)} testID="comment-row">
            <UserAvatar avatar={item.avatar} size={36} />
            <Text style={styles.text}>{textOf(item)}</Text>
          </Press>
        )}
        state={state}
        onHeaderRefresh={() => load('')}
        onFooterRefresh={() => load(cursor.current)}
        ListEmptyText="添加一条评论～"
        keyboardDismissMode="interactive"
        keyboardShouldPersistTaps="handled"
        testID="comment-list"
      />
      <KeyboardTrackingView>
        <CommentField
          text={text}
          placeholder={answersOther ? `回复 ${answered.nickname}:` : '写的不错，说点儿...'}
          onChange={setText}
          onSend={() => void send()}
          autoFocus={focus}
        />
      </KeyboardTrackingView>
    </Screen>
  )
}

const useStyles = createStyles(() => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 56,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  text: { flex: 1 },
}))
