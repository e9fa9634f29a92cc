/** Browsers give storage only to pages that come over https or from this machine. */
export const isSecurePage = true
