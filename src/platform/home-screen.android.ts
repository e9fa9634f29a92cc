/*
 * Draws the widgets on Android's home screen as SVG. Drawings start in two ways: the app asks for
 * all placed widgets to be drawn anew, or the system asks for a single one through the registered
 * handler. Both lead through the same steps: draw a scene for the given size, load the pictures it
 * names, and wrap the result in an element that reacts to a tap.
 */
import { File } from 'expo-file-system'
import { createElement } from 'react'
import {
  getWidgetInfo,
  registerWidgetTaskHandler,
  requestWidgetUpdateById,
  SvgWidget,
} from 'react-native-android-widget'
import { files } from './files'
import type { DrawWidget, HomeScreen, HomeWidget } from './home-screen'
import { svgOf } from './widget-svg'

const WIDGETS: readonly HomeWidget[] = ['NomraYear', 'NomraMonth', 'NomraCalendar']

const isHomeWidget = (name: string): name is HomeWidget => WIDGETS.some((widget) => widget === name)

/** The engine of the widgets reads pictures only out of the drawing itself. */
async function pictureIn(file: string): Promise<[file: string, address: string][]> {
  const found = new File(files.documents + file)
  if (!found.exists) return []
  // Only the ending decides: `A.PNG` counts as png, any other name as jpeg.
  const type = /\.png$/i.test(file) ? 'png' : 'jpeg'
  return [[file, `data:image/${type};base64,${await found.base64()}`]]
}

interface Place {
  widgetName: string
  width: number
  height: number
}

async function elementFor(draw: DrawWidget, { widgetName, width, height }: Place) {
  // The handler passes on whatever name the system gives, so it is checked here; this also narrows
  // its type for `draw`.
  if (!isHomeWidget(widgetName)) throw new Error(`no such widget: ${widgetName}`)
  const scene = await draw({ widget: widgetName, width, height, now: new Date() })
  // Marks without a picture yield `false` here, and the filter keeps only strings. The set then
  // has a file that several marks share read only once.
  const names = [scene.picture, ...scene.marks.map((mark) => mark.kind === 'picture' && mark.file)]
  const wanted = new Set(names.filter((name) => typeof name === 'string'))
  // A file that is gone gives an empty list, which `flat` removes, so `svgOf` gets undefined for
  // it.
  const pictures = new Map((await Promise.all([...wanted].map(pictureIn))).flat())
  const tap = scene.opens
    ? { clickAction: 'OPEN_URI', clickActionData: { uri: scene.opens } }
    : { clickAction: 'OPEN_APP' }
  return createElement(SvgWidget, {
    svg: svgOf(scene, (file) => pictures.get(file)),
    style: { width: 'match_parent', height: 'match_parent' },
    accessibilityLabel: scene.words,
    ...tap,
  })
}

export const homeScreen: HomeScreen = {
  folder: files.documents,

  async show(draw) {
    for (const widgetName of WIDGETS) {
      for (const place of await getWidgetInfo(widgetName)) {
        // An error here ends the whole round and reaches the caller of `show`, unlike in the
        // handler below, which logs it.
        const element = await elementFor(draw, place)
        const { widgetId } = place
        await requestWidgetUpdateById({ widgetName, widgetId, renderWidget: () => element })
      }
    }
  },

  drawWith(draw) {
    registerWidgetTaskHandler(async ({ widgetInfo, widgetAction, renderWidget }) => {
      if (widgetAction === 'WIDGET_DELETED') return
      try {
        renderWidget(await elementFor(draw, widgetInfo))
      } catch (error) {
        // The widget keeps what it showed.
        console.error('[home screen]:', error)
      }
    })
  },
}
