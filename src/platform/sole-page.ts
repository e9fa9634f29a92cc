/** A phone runs the app once. */
export const claimRecord = async (): Promise<boolean> => true

export function takeOver(): void {}
