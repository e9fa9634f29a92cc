import { createWidget, type Widget, widgetsDirectory } from 'expo-widgets'
import { Dimensions } from 'react-native'
import { files } from './files'
import type { HomeScreen, HomeWidget } from './home-screen'
import { reduce } from './picture-size'
import type { Shown } from './widget-layout'

type Family = 'systemSmall' | 'systemMedium' | 'systemLarge'

/**
 * `days` says for how many midnights to come a widget is drawn ahead: nobody draws while the app sleeps.
 * The dots of a year and the covers take much of what little memory widgets have.
 */
const WIDGETS: Record<HomeWidget, { families: Family[]; days: number }> = {
  NomraYear: { families: ['systemMedium'], days: 7 },
  NomraMonth: { families: ['systemSmall'], days: 31 },
  NomraCalendar: { families: ['systemMedium', 'systemLarge'], days: 7 },
}

/** The system tells nobody but the widget how large it is. By height of the screen, from the largest. */
const SIDES: [screen: number, small: number, wide: number, large: number][] = [
  [1366, 170, 378, 378],
  [1180, 155, 342, 342],
  [1080, 146, 320, 320],
  [1000, 141, 305, 305],
  [926, 170, 364, 382],
  [896, 169, 360, 379],
  [844, 158, 338, 354],
  [812, 155, 329, 345],
  [736, 157, 348, 357],
  [667, 148, 321, 324],
  [0, 141, 292, 311],
]

function sizeOf(family: Family): { width: number; height: number } {
  const { width, height } = Dimensions.get('screen')
  const tall = Math.max(width, height)
  const [, small = 0, wide = 0, large = 0] = SIDES.find(([screen]) => tall >= screen) ?? []
  if (family === 'systemSmall') return { width: small, height: small }
  return { width: wide, height: family === 'systemMedium' ? small : large }
}

/** The system refuses a widget whose picture has many more points than it has itself. */
const GROUND_WIDTH = 640
let madeFrom = ''

/** A small copy of the background; nothing when the picture is gone. */
async function groundPicture(folder: string, name: string): Promise<string | undefined> {
  const picture = await files.info(folder + name)
  if (!picture) return undefined
  const small = `${folder}widget-ground.jpg`
  const source = `${name} ${picture.modified}`
  if (source !== madeFrom) await files.move(await reduce(picture.path, GROUND_WIDTH), small)
  madeFrom = source
  return small
}

const widgets = new Map<HomeWidget, Widget<Shown>>()

async function widgetOf(name: HomeWidget): Promise<Widget<Shown>> {
  const known = widgets.get(name)
  if (known) return known
  // It comes with many views, which the start of the app need not wait for.
  const { widgetLayout } = await import('./widget-layout')
  const widget = createWidget<Shown>(name, widgetLayout)
  widgets.set(name, widget)
  return widget
}

export const homeScreen: HomeScreen = {
  folder: widgetsDirectory && `${widgetsDirectory.replace(/\/*$/, '')}/`,

  async show(draw) {
    const now = new Date()
    const folder = homeScreen.folder ?? ''
    // All widgets have the same one.
    let ground: Promise<string | undefined> | undefined
    for (const [name, { families, days }] of Object.entries(WIDGETS)) {
      const widget = name as HomeWidget
      const entries: { date: Date; props: Shown }[] = []
      for (let day = 0; day <= days; day += 1) {
        const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate() + day)
        const date = day === 0 ? now : midnight
        const props: Shown = { folder }
        for (const family of families) {
          const scene = await draw({ widget, ...sizeOf(family), now: date })
          if (scene.picture) ground ??= groundPicture(folder, scene.picture)
          props[family] = JSON.stringify({ ...scene, picture: await ground })
        }
        entries.push({ date, props })
      }
      const shown = await widgetOf(widget)
      shown.updateTimeline(entries)
    }
  },
}
