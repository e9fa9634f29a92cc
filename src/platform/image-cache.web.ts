/** Pictures lie in the browser's own cache, of which a page knows nothing. */
export const getImageCacheSize = async (): Promise<number> => 0

export async function clearImageCache(): Promise<void> {}
