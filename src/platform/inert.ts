/** Phones hide what lies beside the screen by `aria-hidden` alone; they have no focus to lead there. */
export function setInert(_view: unknown, _inert: boolean): void {}
