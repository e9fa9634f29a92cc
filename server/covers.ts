import { sql } from 'kysely'
import { contains, isOneOf } from '@/db/sql-builder'
import type { SyncRow } from '@/types/sync'
import { build, newId } from './database.js'
import type { Records } from './records.js'
import type { Site } from './site.js'
import { FILE_BYTES } from './storage.js'
import { areShort } from './text-sizes.js'

type Part = Pick<Site, 'db' | 'now' | 'space'>

/** The address of an uploaded cover, whatever name this server had then. */
const COVER = /^(https?:\/\/[^\s/?#]+\/storage\/)(cover\/[^\s/?#]+?(\.\w{1,5})?)(?:\?\S*)?$/

const decoded = (name: string): string => {
  try {
    return decodeURI(name)
  } catch {
    return name
  }
}

/**
 * Gives for an address that of the same picture among the user's own. One that another user has uploaded
 * would go with that one's account. Both share the file, so that a copy takes no time.
 */
export function ownCovers({ db, now, space }: Part, uid: string): (address: string) => string {
  /** Measured once for many. */
  let room: number | undefined
  return (address) => {
    const [, place = '', name = '', extension = ''] = COVER.exec(address) ?? []
    const objects = build.selectFrom('objects').selectAll()
    const cover = name && db.first(objects.where('key', '=', decoded(name)))
    if (!cover || cover.uid === uid) return address
    const own = db.first(objects.where('file', '=', cover.file).where('uid', '=', uid))
    if (own) return place + encodeURI(own.key)
    room ??= space.room(uid)
    const rest = room - cover.size - FILE_BYTES
    if (rest < 0) return address
    room = rest
    const time = now()
    // Named as the app names uploads.
    const key = `cover/${uid.slice(0, 10)}${String(time).slice(-10)}_${newId()}${extension}`
    db.run(build.insertInto('objects').values({ ...cover, key, uid, time }))
    return place + key
  }
}

const COVERS = ['image', 'custom_image'] as const
const UPLOADED = '/storage/cover/'
const MOST_BYTES = 4000

/** Records with covers that somebody has uploaded. */
const coveredRecords = () =>
  build
    .selectFrom('user_items')
    .select(['id', 'owner', ...COVERS])
    .where(areShort(COVERS, MOST_BYTES))
    .where((is) => is.or(COVERS.map((column) => contains(column, UPLOADED))))

/** However a work has come into a record, its covers become the owner's own when it gets here. */
export class KeptCovers {
  constructor(
    private readonly site: Part,
    private readonly records: Records,
  ) {
    // Those that were kept before.
    site.db.migrate('kept covers', [() => this.own(coveredRecords())])
  }

  private own(records: ReturnType<typeof coveredRecords>): void {
    const owners = new Map<string, (address: string) => string>()
    for (const { id, owner, image, custom_image } of this.site.db.all(records)) {
      const own = owners.get(owner) ?? ownCovers(this.site, owner)
      owners.set(owner, own)
      const covers = { image: own(image), custom_image: own(custom_image) }
      const isOwn = covers.image === image && covers.custom_image === custom_image
      if (!isOwn) this.records.amend('user_items', owner, { id, ...covers })
    }
  }

  /** For records that have just come. */
  keep(owner: string, rows: readonly SyncRow[]): void {
    const covered = rows.filter((row) => COVERS.some((name) => `${row[name]}`.includes(UPLOADED)))
    if (covered.length === 0) return
    const ids = covered.map(({ id }) => id)
    // With the sign the engine looks up the ids, not all that the owner has.
    this.own(coveredRecords().where(sql`+owner`, '=', owner).where(isOneOf('id', ids)))
  }
}
