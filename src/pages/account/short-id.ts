/** Ids of other companies are long; their beginning tells one from another. */
export const shortId = (id: string): string => id.slice(0, 13)
