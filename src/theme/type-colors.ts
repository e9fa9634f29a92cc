export type ColorTriple = readonly number[]

/** The colours of the item types that the user can choose from; colour k belongs to type k + 1. */
export const themeDefault = {
  selected: 'default',
  default: {
    title: 'widget_choice_default',
    data: [
      [197, 238, 51],
      [237, 119, 138],
      [135, 150, 250],
      [100, 237, 187],
      [237, 190, 11],
    ],
  },
  gitHub: {
    title: 'widget_choice_github',
    data: [
      [102, 199, 60],
      [86, 177, 54],
      [68, 153, 47],
      [51, 129, 37],
      [24, 93, 26],
    ],
  },
  custom: { title: 'widget_choice_custom', data: [[], [], [], [], []] },
} as const satisfies { selected: string } & Record<
  'default' | 'gitHub' | 'custom',
  { title: string; data: readonly ColorTriple[] }
>

export type ThemeChoice = 'default' | 'gitHub' | 'custom'

/** The text of a colour; empty for one that was not chosen. */
export const convertColor = (color: ColorTriple): string =>
  color.length === 3 ? `rgb(${color.join(', ')})` : ''

/** The text of a type's colour, the usual one where none was chosen; types count from 0 here. */
export const typeColorOf = (
  type: number,
  colors: readonly ColorTriple[],
  usual: readonly ColorTriple[] = themeDefault.default.data,
): string => convertColor(colors[type] ?? []) || convertColor(usual[type] ?? [])

/** An older version began its colours with these two and kept no choice. */
const OLD_BEGINNING = '102,102,102;255,255,255'

export const getDefaultColors = (
  data: readonly ColorTriple[],
  key: ThemeChoice = 'default',
): readonly ColorTriple[] =>
  data.slice(0, 2).join(';') === OLD_BEGINNING ? themeDefault[key].data : data
