export type TypeKey = 'book' | 'movie' | 'sound' | 'show' | 'entertainment'

/** The five kinds of works: books, films and series, audio, live shows, other entertainment. */
export type ItemType = 1 | 2 | 3 | 4 | 5

/** 0 normal, -1 given up, 1 archived. */
export type ItemStatus = 0 | -1 | 1

/** How far a work is, which follows from its dates. */
export type Stage = 'todo' | 'doing' | 'done'
