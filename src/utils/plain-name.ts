/** Signs that nobody sees: with them a name looks empty, or turns the text after it. */
const UNSEEN =
  /[\u034f\u17b4\u17b5\u00ad\u061c\u115f\u1160\u200b\u200e\u200f\u202a-\u202e\u2060-\u206f\u3164\ufeff\uffa0\ufff0-\ufffb\u{1bca0}-\u{1bca3}\u{1d159}\u{1d173}-\u{1d17a}]/gu
/** Nor does anybody see these, but they hold an emoji together or choose the form of a letter. */
const SHAPING = /[\u180b-\u180f\ufe00-\ufe0f\u{e0000}-\u{e0fff}\u200c-\u200d]/gu
/** At the ends joiners hold nothing. */
const ENDS = /^[\s\u200c\u200d]+|[\s\u200c\u200d]+$/g

/** Cyrillic and Greek letters, small ones, that look like Latin ones in one of their two sizes. */
const FOREIGN = 'авекмнорстухіјѕԁһԛԝӏαβεζηικμνορτυχ'
const LATIN = 'abekmhopctyxijsdhqwlabezhikmnoptyx'

/** What the eye tells names apart by: two that are equal here look the same. */
export const lookOf = (name: string): string =>
  name
    .replace(UNSEEN, '')
    .replace(SHAPING, '')
    .normalize('NFKC')
    .replace(/[\s\u2800]+/g, ' ')
    .trim()
    .toLowerCase()
    .replace(/[\u0370-\u052f]/g, (letter) => LATIN[FOREIGN.indexOf(letter)] ?? letter)

/** A name as others may see it: on one line, with nothing hidden in it; empty if nothing shows. */
export const plainName = (text: string): string => {
  const name = text
    .replace(/[\p{Cc}\p{Zl}\p{Zp}\u2800]/gu, ' ')
    .replace(UNSEEN, '')
    .replace(ENDS, '')
  return lookOf(name) && name
}
