/** Some browsers give private windows no storage, and none to pages that may keep no cookies. */
export const givesStorage = async (): Promise<boolean> => true
