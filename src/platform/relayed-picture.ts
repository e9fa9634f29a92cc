/** Phones ask the sites themselves, for any number of pictures at once. */
export const isFetched = (_address: string): boolean => true

export function fetchRelayed(_address: string, report: (isThere: boolean) => void): () => void {
  report(true)
  return () => {}
}
