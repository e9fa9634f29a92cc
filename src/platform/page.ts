/** Tells the surroundings of the app how it looks; only a browser page has some. */
export function dressPage(_language: string, _background: string, _dark: boolean): void {}
