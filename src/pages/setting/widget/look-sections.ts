/*
 * Translates between a look as it is stored and the sections that the settings page edits. A
 * stored look has the data of the selected choice alone, with the user's colours beside it when
 * something else is selected; a section has data for all its choices. `sectionsOf` lays the stored
 * data over the usual ones, and `lookOf` takes out what is selected again. The years for the
 * preview are worked out here too.
 */
import type { WidgetConfig, WidgetData } from '@/state/statistics'
import { type ColorTriple, getDefaultColors, themeDefault } from '@/theme/type-colors'
import { bgDefault, shapeDefault } from '@/views/statistics/widget-look'

interface Chosen<Choice extends string, Data> {
  selected: Choice
  data: Data
}

/** One part of the look: what can be chosen, as the user may have changed it, and what is. */
interface Section<Choice extends string = string, Data = unknown> {
  selected: Choice
  data: Readonly<Record<Choice, Data>>
}

/**
 * Works on each member of a union by itself, so the `undefined` of an optional part becomes
 * `never` and drops out.
 */
type SectionOf<T> = T extends Chosen<infer Choice, infer Data> ? Section<Choice, Data> : never

export type LookSections = { [K in keyof WidgetConfig]-?: SectionOf<WidgetConfig[K]> }

/**
 * Handed out as it is when nothing is saved, so sections must be copied and not changed in place.
 */
const USUAL: LookSections = {
  bg: {
    selected: bgDefault.selected,
    data: {
      default: bgDefault.default.data,
      image: bgDefault.image.data,
      custom: bgDefault.custom.data,
    },
  },
  theme: {
    selected: themeDefault.selected,
    data: {
      default: themeDefault.default.data,
      gitHub: themeDefault.gitHub.data,
      custom: themeDefault.custom.data,
    },
  },
  shape: {
    selected: shapeDefault.selected,
    data: { default: shapeDefault.default.data, square: shapeDefault.square.data },
  },
}

function sectionOf<Choice extends string, Data>(
  usual: Section<Choice, Data>,
  saved?: Chosen<Choice, Data>,
): Section<Choice, Data> {
  // `hasOwn` and not `in`: a stored 'toString' would be found on the prototype and pass for a
  // choice.
  if (!saved || !Object.hasOwn(usual.data, saved.selected)) return usual
  return { selected: saved.selected, data: { ...usual.data, [saved.selected]: saved.data } }
}

type Colored = LookSections['bg' | 'theme']

/**
 * Applied after `sectionOf`, so the colours kept aside replace the usual `custom` data.
 */
const withOwn = <S extends Colored>(section: S, own?: readonly ColorTriple[]): S =>
  own ? { ...section, data: { ...section.data, custom: own } } : section

/** What a saved look leaves to choose from; parts that it lacks are the usual ones. */
export const sectionsOf = ({ bg, theme, shape }: WidgetConfig): LookSections => ({
  bg: withOwn(sectionOf(USUAL.bg, bg), bg?.own),
  theme: withOwn(
    sectionOf(
      USUAL.theme,
      theme && { ...theme, data: getDefaultColors(theme.data, theme.selected) },
    ),
    theme?.own,
  ),
  shape: sectionOf(USUAL.shape, shape),
})

const chosenOf = <Choice extends string, Data>({ selected, data }: Section<Choice, Data>) => ({
  selected,
  data: data[selected],
})

/**
 * Own colours are kept aside when another choice is selected; with 'custom' selected they are
 * already in `data`. [[1, 2, 3], [4, 5, 6], []] is kept, while a list of nothing but empty triples
 * is not worth storing.
 */
const ownOf = ({ selected, data: { custom } }: Colored): { own?: readonly ColorTriple[] } => {
  const isBeside = selected !== 'custom' && typeof custom !== 'string'
  return isBeside && custom.some((color) => color.length > 0) ? { own: custom } : {}
}

export const lookOf = ({ bg, theme, shape }: LookSections) =>
  ({
    bg: { ...chosenOf(bg), ...ownOf(bg) },
    theme: { ...chosenOf(theme), ...ownOf(theme) },
    shape: chosenOf(shape),
  }) satisfies WidgetConfig

const MOST_YEARS = 5

/** The years that the preview can show, the present one first. */
export const previewYears = (score: WidgetData['score'], present: number): number[] => {
  const counted = Object.keys(score ?? {}).map(Number)
  // The set keeps the first of two equal years, so the present one stays in front. Cutting comes
  // last, or a duplicate would take up one of the five places.
  return [...new Set([present, ...counted.sort((a, b) => b - a)])].slice(0, MOST_YEARS)
}
