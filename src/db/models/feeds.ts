/*
 * Wraps one stored row of `feeds` and gives its columns as typed values: 0 or 1 becomes a boolean,
 * a number becomes a date, and structured columns go through their readers. `toPureData` extends
 * `toPureSimpleData`, and both take their values from the getters, so a changed conversion reaches
 * both plain forms. `getUserItem` alone goes back to the database.
 */
import { COMMON } from '@/constants/common'
import type { Feed, FeedType, LabelRef, NoteContent, SimpleFeed } from '@/types/record'
import { readContent } from '../columns'
import { readLabels } from '../entries'
import { RecordModel } from './record'
import type { UserItems } from './user-items'

/** A note about a work. */
export class Feeds extends RecordModel<'feeds'> {
  readonly table = 'feeds'

  get content(): string {
    return this.row.content
  }
  get contentJSON(): NoteContent {
    return readContent(this.row.content_json)
  }
  get feedType(): FeedType {
    return this.row.feed_type
  }
  get labelInfo(): LabelRef[] {
    return readLabels(this.row.label_info)
  }
  get likes_count(): number {
    return this.row.likes_count
  }
  get comments_count(): number {
    return this.row.comments_count
  }
  get isLiked(): boolean {
    return this.row.is_liked === 1
  }
  get isRecommend(): boolean {
    return this.row.is_recommend === 1
  }
  /** The epoch when the note has no time of its own and counts by its creation. */
  get feedTime(): Date {
    return new Date(this.row.feed_time)
  }
  get userItemId(): string {
    return this.row.user_item_id
  }

  /** The work that the note is about; an empty object when it cannot be read. */
  async getUserItem(): Promise<Partial<UserItems>> {
    try {
      // The `await` has to stay: without it a failed lookup would pass the `catch` by and reject
      // at the caller.
      return await this.database.get('user_items').find(this.userItemId)
    } catch {
      return {}
    }
  }

  /**
   * The row holds just the number of comments, so `commentsList` is empty here even when
   * `comments_count` is above 0.
   */
  toPureData(): Feed {
    return {
      ...this.toPureSimpleData(),
      contentJSON: this.contentJSON,
      labelInfo: this.labelInfo,
      comments_count: this.comments_count,
      isLiked: this.isLiked,
      isRecommend: this.isRecommend,
      commentsList: [],
    }
  }

  /**
   * `time` repeats the creation and not `feedTime`, which is 1 January 1970 for a note whose
   * `feed_time` is 0.
   */
  toPureSimpleData(): SimpleFeed {
    return {
      id: this.id,
      type: COMMON.FEED,
      owner: this.owner,
      item: this.userItemId,
      content: this.content,
      feedType: this.feedType,
      likes_count: this.likes_count,
      time: this.createdAt,
      createdAt: this.createdAt,
      updatedAt: this.updatedAt,
      feedTime: this.feedTime,
    }
  }
}
