/** The paper of a ticket and the inks on it. */
export interface TicketPalette {
  /**
   * Shared by the light and the dark variant of one hue.
   */
  id: string
  paper: string
  accent: string
  /** Behind the poster. */
  accentSoft: string
  ink: string
  subInk: string
  /**
   * Also colours the unfilled track of the progress bar.
   */
  border: string
  /**
   * Tells of the paper, not of the theme: navy and rust are dark in the light list too, so the
   * theme can't stand in for it.
   */
  isDarkPaper: boolean
}

/**
 * A ticket stores a position in this list, so reordering the entries recolours tickets. Each
 * accentSoft repeats the RGB of its accent with a low alpha: #B55233 is 181, 82, 51. Change the
 * two together.
 */
const LIGHT_TICKET_PALETTES: readonly TicketPalette[] = [
  {
    id: 'cream',
    paper: '#F2E7D3',
    accent: '#B55233',
    accentSoft: 'rgba(181, 82, 51, 0.14)',
    ink: '#2A211B',
    subInk: '#6A5A4D',
    border: '#D6C4A8',
    isDarkPaper: false,
  },
  {
    id: 'sage',
    paper: '#DCE8D9',
    accent: '#356348',
    accentSoft: 'rgba(53, 99, 72, 0.14)',
    ink: '#1B2920',
    subInk: '#4E6657',
    border: '#BACFB4',
    isDarkPaper: false,
  },
  {
    id: 'slate',
    paper: '#DAE6F2',
    accent: '#355B87',
    accentSoft: 'rgba(53, 91, 135, 0.14)',
    ink: '#192433',
    subInk: '#4D6178',
    border: '#B6CBE0',
    isDarkPaper: false,
  },
  {
    id: 'rose',
    paper: '#F2DFDF',
    accent: '#A6414B',
    accentSoft: 'rgba(166, 65, 75, 0.14)',
    ink: '#2E1C1E',
    subInk: '#735357',
    border: '#DFBEBE',
    isDarkPaper: false,
  },
  {
    id: 'kraft',
    paper: '#F2E4C2',
    accent: '#94651D',
    accentSoft: 'rgba(148, 101, 29, 0.14)',
    ink: '#2D2315',
    subInk: '#6E5C40',
    border: '#DAC493',
    isDarkPaper: false,
  },
  {
    id: 'navy',
    paper: '#2F4359',
    accent: '#F0C674',
    accentSoft: 'rgba(240, 198, 116, 0.2)',
    ink: '#F7F3EA',
    subInk: '#C0CEE0',
    border: '#48607A',
    isDarkPaper: true,
  },
  {
    id: 'rust',
    paper: '#9E473D',
    accent: '#F5DEC4',
    accentSoft: 'rgba(245, 222, 196, 0.2)',
    ink: '#FAF4EE',
    subInk: '#E7C8C2',
    border: '#BA655B',
    isDarkPaper: true,
  },
]

/** In the order of the light ones, so that a ticket keeps its hue in either theme. */
const DARK_TICKET_PALETTES: readonly TicketPalette[] = [
  {
    id: 'cream',
    paper: '#2E261E',
    accent: '#E38D6B',
    accentSoft: 'rgba(227, 141, 107, 0.22)',
    ink: '#F6F0E6',
    subInk: '#BAAB9A',
    border: '#4A3E32',
    isDarkPaper: true,
  },
  {
    id: 'sage',
    paper: '#1F2D25',
    accent: '#7DC096',
    accentSoft: 'rgba(125, 192, 150, 0.22)',
    ink: '#ECF4EE',
    subInk: '#9DB5A6',
    border: '#354C3F',
    isDarkPaper: true,
  },
  {
    id: 'slate',
    paper: '#1E2836',
    accent: '#82AEE0',
    accentSoft: 'rgba(130, 174, 224, 0.22)',
    ink: '#EAF2FA',
    subInk: '#9CB1C9',
    border: '#34455C',
    isDarkPaper: true,
  },
  {
    id: 'rose',
    paper: '#322226',
    accent: '#E38791',
    accentSoft: 'rgba(227, 135, 145, 0.22)',
    ink: '#F9EEF0',
    subInk: '#C2A4A8',
    border: '#50383E',
    isDarkPaper: true,
  },
  {
    id: 'kraft',
    paper: '#30291B',
    accent: '#E0B263',
    accentSoft: 'rgba(224, 178, 99, 0.22)',
    ink: '#F7F0E0',
    subInk: '#BDAE90',
    border: '#4D422C',
    isDarkPaper: true,
  },
  {
    id: 'navy',
    paper: '#242A3D',
    accent: '#F0C674',
    accentSoft: 'rgba(240, 198, 116, 0.22)',
    ink: '#F2F4FA',
    subInk: '#A7B3CC',
    border: '#3B4563',
    isDarkPaper: true,
  },
  {
    id: 'rust',
    paper: '#3B2421',
    accent: '#F0B69C',
    accentSoft: 'rgba(240, 182, 156, 0.22)',
    ink: '#FAF0EC',
    subInk: '#C7A6A0',
    border: '#5A3934',
    isDarkPaper: true,
  },
]

/**
 * Taken from the light list but used for both, so the dark list must have as many entries; a
 * shorter one would give undefined for the last positions.
 */
const PALETTE_COUNT = LIGHT_TICKET_PALETTES.length

/** Any whole number selects one. */
export function getTicketPalette(paletteIndex: number, dark: boolean): TicketPalette {
  const palettes = dark ? DARK_TICKET_PALETTES : LIGHT_TICKET_PALETTES
  // The remainder of a negative number is negative in JavaScript, hence the second step: -1 % 7 is
  // -1, plus 7 is 6, the last palette. 7 wraps round to 0.
  return palettes[((paletteIndex % PALETTE_COUNT) + PALETTE_COUNT) % PALETTE_COUNT]
}

/**
 * Depends on nothing but the text, so a ticket gets the same starting colour on every run.
 */
const hashOf = (text: string): number => {
  let hash = 2166136261
  // Math.imul keeps the low 32 bits of the product; a plain multiplication could pass 2^53 and
  // lose them to rounding.
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 16777619)
  // These last rounds fold high bits into low ones, so that texts differing just in a final digit,
  // such as the position of a ticket, spread over the palettes.
  hash = Math.imul(hash ^ (hash >>> 16), 2246822507)
  hash = Math.imul(hash ^ (hash >>> 13), 3266489909)
  // The unsigned shift makes the result non-negative, so its remainder is a valid position.
  return (hash ^ (hash >>> 16)) >>> 0
}

/** The palette that a text leads to, or the next one after it that no neighbour has. */
export function choosePalette(text: string, neighbours: readonly (number | undefined)[]): number {
  let palette = hashOf(text) % PALETTE_COUNT
  // Ends only if some palette is free. The wall passes three neighbours against seven palettes, so
  // at most three steps are taken; undefined entries match nothing. From 6 the search goes on at
  // 0.
  while (neighbours.includes(palette)) palette = (palette + 1) % PALETTE_COUNT
  return palette
}
