/*
 * Plays a cloud drive over the network. The list of accounts, tokens included, is open to a caller
 * without proof, and other paths are answered for the account whose bearer token the request
 * carries. From there a chain of path checks narrows the choice step by step: the drives asked
 * for, then one drive, then one file in it. Listings go out in pages, and the places that the app
 * reports are kept in one shared list between requests.
 */
import { DRIVE_BASE } from '@/constants/sites'
import type { DriveVideo } from '@/platform/cloud-drive'
import { ACCOUNTS, type Account, digestOf, type Stored, storedIn } from '../drive/accounts.js'
import { filmAddress } from '../drive/films.js'
import { type Answer, json, jsonBody, type Site, type SiteRequest } from '../site.js'

const PAGE = 100

interface SeenPlace {
  drive_id: string
  file_id: string
  name: string
  /** In whole seconds. */
  cursor: string
}

/** How far the videos were seen, as the app has told it; the newest last. */
export const seenPlaces: SeenPlace[] = []

const refusal = (status: number, error: string): Answer => json({ error }, status)

/** The marker is the number of entries that went before. */
function page(found: Stored[], query: URLSearchParams): Answer {
  // Of 250 entries, the request without a marker gets the first 100 and marker '100', the next one
  // gets '200', and the third gets an empty marker, since 300 is past the end.
  const start = Number(query.get('marker') ?? 0)
  const next = start + PAGE
  return json({
    items: found.slice(start, next).map(({ entry }) => entry),
    next_marker: next < found.length ? String(next) : '',
  })
}

/**
 * The unfinished stream has no address and is in the list in each case: alone when the file is raw
 * or has no film, otherwise after the finished one. Without subtitles their field is undefined,
 * which JSON leaves out.
 */
function videoOf({ made }: Stored, request: SiteRequest): DriveVideo {
  const { film, raw, subtitles } = made
  const unfinished = { status: 'running', url: '' }
  return {
    video_preview_play_info: {
      live_transcoding_task_list:
        raw || !film
          ? [unfinished]
          : [{ status: 'finished', url: filmAddress(request, film) }, unfinished],
      live_transcoding_subtitle_task_list: subtitles?.map((language) => ({
        status: 'finished',
        language,
        url: filmAddress(request, `${language}.vtt`),
      })),
    },
  }
}

function answerFor(account: Account, request: SiteRequest): Answer | undefined {
  const { path, query } = request
  const { backup, resource } = account
  if (path === '/account') return json({ name: account.name, avatar: account.avatar })
  if (path === '/drives') {
    return json({ backup_drive_id: backup?.id ?? '', resource_drive_id: resource?.id ?? '' })
  }
  const named = query.get('drive')
  // Without a name both drives stay, so a search for videos spans the whole account; a name that
  // fits neither leaves an empty list.
  const drives = [backup, resource]
    .filter((drive) => !!drive)
    .filter(({ id }) => !named || id === named)
  const stored = drives.flatMap(storedIn)
  if (path === '/videos') {
    if (query.get('query') !== "category = 'video'") return refusal(400, 'no such query')
    return page(
      stored.filter(({ entry }) => entry.category === 'video'),
      query,
    )
  }
  // File ids are looked up within one drive. An account with two drives must therefore name one
  // from here on, while an account with a single drive may leave the name out.
  if (drives.length !== 1) return refusal(404, 'no such drive')
  if (path === '/files') {
    const folder = query.get('folder') ?? ''
    // The root is no entry among the stored ones, so it is let through by its name; when nothing
    // lies in it, the answer is an empty page and not a refusal.
    const known = stored.some(({ entry }) => entry.file_id === folder && entry.type === 'folder')
    if (folder !== 'root' && !known) return refusal(404, 'no such folder')
    return page(
      stored.filter(({ parent }) => parent === folder),
      query,
    )
  }
  const file = stored.find(
    ({ entry }) => entry.file_id === query.get('file') && entry.type !== 'folder',
  )
  if (!file) return refusal(404, 'no such file')
  const { drive_id, file_id, name, size } = file.entry
  if (path === '/file') return json({ name, size, content_hash: digestOf(file_id).toUpperCase() })
  if (path === '/video') {
    return file.entry.category === 'video' ? json(videoOf(file, request)) : refusal(400, 'no video')
  }
  if (path === '/place' && request.method === 'POST') {
    const cursor = String(jsonBody(request).cursor)
    // A missing cursor has become the text 'undefined' by now and fails here, as do signs and
    // fractions such as '12.5'.
    if (!/^\d+$/.test(cursor)) return refusal(400, 'no whole seconds')
    seenPlaces.push({ drive_id, file_id, name, cursor })
    return json({})
  }
  return undefined
}

/** A cloud drive of our own making: what the app asks of one, over the network. */
export const drive: Site = {
  name: 'drive',
  bases: [DRIVE_BASE],
  answer(request) {
    const { path, headers } = request
    if (path === '/accounts') {
      return json(ACCOUNTS.map(({ name, token }) => ({ name, token })))
    }
    const account = ACCOUNTS.find(({ token }) => headers.authorization === `Bearer ${token}`)
    return account ? answerFor(account, request) : refusal(401, 'the app has not been let in')
  },
}
