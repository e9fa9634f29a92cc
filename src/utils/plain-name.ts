/** Signs that nobody sees: with them one name looks like another, or turns the text after it. */
const UNSEEN = /[\u061c\u200b\u200e\u200f\u202a-\u202e\u2060-\u206f\ufeff]/g
/** Joiners hold the parts of an emoji together; at the ends they hold nothing. */
const ENDS = /^[\s\u200c\u200d]+|[\s\u200c\u200d]+$/g

/** A name as others may see it: on one line, with nothing hidden in it. */
export const plainName = (text: string): string =>
  text
    .replace(/[\p{Cc}\p{Zl}\p{Zp}]/gu, ' ')
    .replace(UNSEEN, '')
    .replace(ENDS, '')
