import { expect, test } from 'vitest'
import type { FeedComment } from '@/types/community'
import { addComment, addPage, noThreads, removeComment, targetOf, threadRows } from './threads'

/** "B>A" is the comment B in the thread of A. */
const comment = (text: string): FeedComment => {
  const [id = '', replyToComment = ''] = text.split('>')
  return {
    id,
    replyToComment,
    content: id,
    owner: `owner of ${id}`,
    nickname: id,
    avatar: '',
    replyToUser: '',
    replyToNickName: '',
    type: 0,
    time: '',
  }
}
const page = (text: string) => text.split(' ').map(comment)
const A = comment('A')

const shown = (threads: typeof noThreads, ...open: string[]): string =>
  threadRows(threads, new Set(open))
    .map((row) => (row.kind === 'more' ? `+${row.count}` : row.comment.id))
    .join(' ')

const threads = addPage(noThreads, page('A B>A C>A D'))

test('pages bring threads, newest replies on top, and nothing twice', () => {
  expect(shown(threads)).toBe('A C +1 D')
  expect(shown(threads, 'A')).toBe('A C B D')
  expect(shown(addPage(threads, page('D E>A F B>A')), 'A')).toBe('A C B E D F')
})

test('a new comment stands where its author looks for it', () => {
  const added = (answered: string | null) =>
    shown(addComment(threads, comment('X'), answered ? targetOf(comment(answered)) : null), 'A')
  expect(added(null)).toBe('X A C B D')
  expect(added('A')).toBe('A X C B D')
  expect(added('C>A')).toBe('A C X B D')
  expect(added('gone>A')).toBe('A C B X D')
})

test('a deleted comment takes its thread with it, a reply only itself', () => {
  expect(shown(removeComment(threads, A))).toBe('D')
  expect(shown(removeComment(threads, comment('C>A')))).toBe('A B D')
})
