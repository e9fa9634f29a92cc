import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useRef, useState } from 'react'
import { useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { useEndWatch } from '@/kit/lists/useEndWatch'
import { useReadingOrder } from '@/kit/lists/useReadingOrder'
import { useAlone } from '@/kit/useAlone'
import { useLeave } from '@/kit/useLeave'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { deleteComment } from '@/services/comments'
import { userInfoAtom } from '@/state/user-info'
import { createStyles, useTheme } from '@/theme/styles'
import type { FeedComment, FeedLike } from '@/types/community'
import { navigation } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { useNoteActions } from '@/views/notes/note-actions'
import { useLike } from '@/views/notes/useLike'
import { CommentRow, LikeRow, MoreReplies, ReplyRow } from './CommentRow'
import { Composer } from './Composer'
import { likersWith } from './likers'
import { NoteBackdrop } from './NoteBackdrop'
import { NoteBar } from './NoteBar'
import { NoteHead } from './NoteHead'
import { BAR_HEIGHT, NoteTopBar } from './NoteTopBar'
import { type Section, SectionBar } from './SectionBar'
import { SectionFoot } from './SectionFoot'
import type { ShownNote, ShownWork } from './shown-note'
import { type ThreadRow, targetOf, threadRows } from './threads'
import type { useComments } from './useComments'
import { useDislike } from './useDislike'
import { useListOffset } from './useListOffset'
import { useSend } from './useSend'
import { useSettledHeader } from './useSettledHeader'
import { CLOSED } from './WorkHeader'

interface Props {
  note: ShownNote
  work: ShownWork
  /** The user can change it. */
  isOwn: boolean
  /** The server has not given it, and can be asked again. */
  failed: boolean
  reload: () => Promise<void>
  /** How many comments there are, and how to tell of more or less of them. */
  comments: number
  countComments: (more: number) => void
  discussion: ReturnType<typeof useComments>
}

type Row = ThreadRow | { kind: 'like'; key: string; like: FeedLike }

const SHARE_OF_WINDOW = 0.3
/** The sheet with the note begins with round corners, before the cover. */
const CORNER = 18

export function NotePage({ note, work, isOwn, discussion, ...props }: Props) {
  const { failed, reload, comments, countComments } = props
  const styles = useStyles()
  const theme = useTheme()
  const t = useText()
  const { top, bottom } = useSafeAreaInsets()
  const { height } = useWindowDimensions()
  const user = useAtomValue(userInfoAtom)
  const list = useRef<FlashListRef<Row>>(null)
  const offset = useListOffset(list)
  const [workHeight, setWorkHeight] = useState(0)
  const [section, setSection] = useState<Section>('comments')
  const [open, setOpen] = useState<ReadonlySet<string>>(new Set())
  const [writing, setWriting] = useState(false)
  const { liked, count: likes } = useLike(note)
  const { alone } = useAlone()
  const leave = useLeave()
  const showActions = useNoteActions()
  const showDislike = useDislike()
  useScreenTitle(work.title ?? '')

  const isPublic = note.feedType === 0
  const { threads, likes: likersHeld, commentPages, likePages, add, drop } = discussion
  const pages = section === 'comments' ? commentPages : likePages
  const openThread = (id: string) => setOpen((last) => new Set([...last, id]))
  const { text, setText, target, setTarget, send } = useSend(note.id, (comment, answered) => {
    add(comment, answered)
    // Below the first reply it would stand out of sight.
    if (answered && answered.commentId !== answered.parentCommentId) {
      openThread(answered.parentCommentId)
    }
    countComments(1)
  })

  const likers = likersWith(likersHeld, user, liked)
  const shown: readonly Row[] =
    section === 'comments'
      ? threadRows(threads, open)
      : likers.map((like) => ({ kind: 'like', key: like.userId, like }))
  const rows = isPublic ? shown : []

  const watch = useEndWatch(list, rows.length + 1, () => {
    // After a failure the user decides.
    if (isPublic && pages.state === 'open') void pages.load()
  })
  const retry = () => {
    if (failed) void reload()
    void pages.load()
  }
  const settle = useSettledHeader(list, CLOSED)
  useReadingOrder(list, rows.length)

  const choose = (next: Section) => {
    setSection(next)
    if (next === 'likes' && likePages.state === 'new') void likePages.load()
  }
  const reply = (comment: FeedComment) => {
    setTarget(targetOf(comment))
    setWriting(true)
  }
  const remove = async (comment: FeedComment) => {
    const deleted = await deleteComment(comment.id, note.id)
    if (deleted === false) {
      showMsg(t('delete_failed'))
      return
    }
    drop(comment)
    // None when it was gone already, with its replies; here they still counted.
    countComments(-(deleted || 1 + (threads.replies[comment.id]?.length ?? 0)))
    setTarget((now) =>
      now && [now.commentId, now.parentCommentId].includes(comment.id) ? null : now,
    )
  }
  const askToRemove = (comment: FeedComment) =>
    Alert.show({
      title: t('comment_delete_confirm'),
      onConfirm: () => void alone(() => whileLoading(() => remove(comment))),
    })
  const share = () => {
    if (work.id) navigation.navigate('Share', { type: 'feed', item: note, relatedItem: work })
  }

  const renderRow = ({ item: row }: { item: Row }) => {
    switch (row.kind) {
      case 'comment':
        return <CommentRow comment={row.comment} onReply={reply} onDelete={askToRemove} />
      case 'reply':
        return <ReplyRow {...row} onReply={reply} onDelete={askToRemove} />
      case 'more':
        return <MoreReplies count={row.count} onPress={() => openThread(row.thread)} />
      case 'like':
        return <LikeRow like={row.like} />
    }
  }

  const placeholder = target ? `回复 ${target.nickname}:` : '添加评论...'
  return (
    <View style={styles.page} testID="note-page">
      <CommonStatusBar content="light" />
      <NoteBackdrop
        work={work}
        height={Math.max(height * SHARE_OF_WINDOW, top + BAR_HEIGHT + workHeight + CORNER)}
      />
      <NoteTopBar title={work.title ?? ''} offset={offset} onShare={share} />
      <FlashList
        ref={list}
        data={rows}
        extraData={theme}
        keyExtractor={({ key }) => key}
        getItemType={({ kind }) => kind}
        renderItem={renderRow}
        maintainVisibleContentPosition={{ disabled: true }}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        onLayout={watch.onLayout}
        onContentSizeChange={watch.onContentSizeChange}
        onScroll={(event) => {
          watch.onScroll(event)
          settle.onScroll(event)
        }}
        onTouchStart={(event) => {
          watch.onTouchStart(event)
          settle.onTouchStart()
        }}
        onTouchMove={watch.onTouchMove}
        onTouchEnd={settle.onTouchEnd}
        onTouchCancel={settle.onTouchCancel}
        ListHeaderComponent={
          <NoteHead note={note} work={work} offset={offset} onWorkHeight={setWorkHeight}>
            {isPublic && (
              <SectionBar
                section={section}
                counts={{ comments, likes }}
                onChoose={choose}
                onDislike={
                  note.owner === user.uid ? undefined : () => showDislike(note.id, note.owner)
                }
              />
            )}
          </NoteHead>
        }
        ListFooterComponent={
          <View style={[styles.end, { paddingBottom: bottom + SPACE_AT_END }]}>
            {isPublic && (
              <SectionFoot
                section={section}
                isEmpty={rows.length === 0}
                state={pages.state}
                retry={retry}
              />
            )}
          </View>
        }
        testID="note-page-list"
      />
      {isPublic && writing ? (
        <Composer
          text={text}
          target={target}
          placeholder={placeholder}
          onChange={setText}
          onSend={() => {
            setWriting(false)
            void send()
          }}
          onClose={() => setWriting(false)}
          onCancelReply={
            target
              ? () => {
                  setTarget(null)
                  setWriting(false)
                }
              : undefined
          }
        />
      ) : (
        <NoteBar
          note={note}
          draft={text.trim()}
          placeholder={placeholder}
          onWrite={() => setWriting(true)}
          onEdit={isOwn ? () => showActions(note.id, leave) : undefined}
        />
      )}
    </View>
  )
}

/** The bar that floats over the end hides nothing. */
const SPACE_AT_END = 100

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  end: { backgroundColor: colors.pageBackground },
}))
