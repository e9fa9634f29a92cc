/**
 * Catalogues tell pages as a number or as a text such as "320页"; 0 for anything else. Parts of a page
 * are left out, where `readCount` takes no such number at all.
 */
export function pageCount(pages: number | string | undefined): number {
  const number =
    typeof pages === 'string' ? Number(/^\s*(\d+(?:\.\d+)?)\s*页?\s*$/.exec(pages)?.[1]) : pages
  return number && Number.isFinite(number) && number > 0 ? Math.floor(number) : 0
}
