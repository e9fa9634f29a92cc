import type { Note } from './note.js'
import { bookNotes } from './notes-books.js'
import { olderNotes } from './notes-older.js'
import { otherNotes } from './notes-others.js'
import { screenNotes } from './notes-screen.js'

export const notes: readonly Note[] = [...bookNotes, ...screenNotes, ...otherNotes, ...olderNotes]

/** What notes are tagged with, and how the server names it. */
export const TOPICS: Record<string, string> = {
  慢读: 'nomra-slow-reading',
  深夜电视: 'nomra-late-television',
  剧场: 'nomra-theatre',
}
