export type TypeKey = 'book' | 'movie' | 'sound' | 'show' | 'entertainment'

/** The five kinds of works: books, films and series, audio, live shows, other entertainment. */
export type ItemType = 1 | 2 | 3 | 4 | 5

/** 0 normal, -1 given up, 1 archived. To do, doing and done follow from a record's dates. */
export type ItemStatus = 0 | -1 | 1
