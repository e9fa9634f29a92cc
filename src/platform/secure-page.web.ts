export const { isSecureContext: isSecurePage } = window
