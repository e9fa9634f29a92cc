/** Phones read a screen by where things stand, a browser by the order of its elements. */
export function sortByPlace(_list: unknown): void {}
