/** What a phone's web view asks before it loads an address. */
interface FrameRequest {
  url: string
  /** Android never says: there only the page itself asks, for the frames within it are not asked about. */
  isTopFrame?: boolean
  /** iOS alone tells a link from a page that sends on to where it has moved. */
  navigationType?: string
}

/** Whether a page within a note may load this: itself and what it frames, but nothing that it links to. */
export function mayLoad(request: FrameRequest, loaded: boolean): boolean {
  const { url, isTopFrame = true, navigationType = 'other' } = request
  const isAsked = navigationType !== 'other' || (isTopFrame && loaded)
  return !isAsked && /^(https?|about):/i.test(url)
}
