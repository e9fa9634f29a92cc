/**
 * What the member wrote at Letterboxd, as it was typed: a few tags count there, all else is text. The
 * second text is of the second time.
 */
export const REVIEWS: Record<number, [string, string?]> = {
  202: [
    'A makeup mirror can hold fifty years.\n\nI had forgotten how <i>quiet</i> the last scene is.',
  ],
  203: [
    '',
    'Watched it with Mum & Dad this time.\nThey say the bathhouse runs exactly like their old factory.\n\n<b>Remember your name.</b>',
  ],
  215: [
    'The rain falls on everybody. The water only goes <i>down</i>.\n\nFrom the moment the doorbell rings, the film is upstairs < downstairs.',
  ],
  216: ['He looks into the camera and I looked away.'],
  221: ['Seven of us, one row, two bags of melon seeds. Physics: 2/5. Uncle: 5/5.'],
  226: ['googly eyes > infinity\n\nCalled my mother afterwards <3'],
  227: [
    'Three hours, no phone. The quietest second is the loudest one.',
    'Second time, third row. I now know that it is a film about <i>committees</i>.',
  ],
  228: [
    'Sand everywhere. The man behind me opens his crisps & the worm comes. Good timing.',
    'Still the best film about <b>logistics</b>.',
  ],
  231: [
    '<blockquote>Nobody sees the back of his own head.</blockquote>\nSo a boy takes pictures of them.',
  ],
  306: [
    '火车开过去，玉米地还在晃。\n\nTwelve episodes, and then three times round the block in the dark.',
  ],
  220: ['Three and a half hours & not one too many. It rains as it should.'],
}

/** Those that give the end away. */
export const SPOILERS = [215, 231]

/**
 * The tags by the work's number, one list for a work even if it has two texts, as 227 does.
 * Neither table covers the other: 225 has tags but no text, while 202, 216 and 306 have texts but
 * no tags. Some tags are awkward on purpose of their form: `Cinema` differs from `cinema` only in
 * case, `&` has to be escaped in XML, and `constructor` and `toString` are names that every plain
 * object inherits, so a count kept in one would find a function there.
 */
export const TAGS: Record<number, string[]> = {
  203: ['with mum & dad'],
  215: ['cinema', 'subtitled'],
  221: ['cinema', 'new year'],
  226: ['cinema'],
  227: ['cinema', 'IMAX'],
  228: ['IMAX', 'constructor'],
  231: ['three hours+', 'toString'],
  225: ['new year', 'Cinema'],
  220: ['constructor', 'three hours+'],
}
