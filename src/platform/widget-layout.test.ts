import { createRequire } from 'node:module'
import { join } from 'node:path'
import vm from 'node:vm'
import { build } from 'esbuild'
import { expect, test } from 'vitest'
import type { WidgetScene } from '@/types/widget-scene'

interface Babel {
  transformFileAsync(file: string, options: object): Promise<{ code?: string } | null>
}
const { transformFileAsync }: Babel = createRequire(import.meta.url)('@babel/core')

const RUNTIME = join(import.meta.dirname, '../../node_modules/expo-widgets/bundle')

/** What the widgets of iOS run in the place of React and the app. */
const STUBS: Record<string, string> = {
  expo: 'expo-stub',
  'expo-modules-core': 'expo-modules-core-stub',
  react: 'react-stub',
  'react/jsx-runtime': 'jsx-runtime-stub',
  'react-native': 'react-native-stub',
}

async function widgetRuntime(): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: [join(RUNTIME, 'index.ts')],
    bundle: true,
    write: false,
    format: 'iife',
    tsconfigRaw: { compilerOptions: { jsx: 'react-jsx' } },
    resolveExtensions: ['.ios.ts', '.ios.tsx', '.ts', '.tsx', '.js'],
    plugins: [
      {
        name: 'stubs',
        setup({ onResolve, onLoad }) {
          onResolve({ filter: /^(expo|react)/ }, ({ path }) => ({ path, namespace: 'stub' }))
          // Old-style modules may lack what somebody imports, as long as nobody uses it.
          onLoad({ filter: /./, namespace: 'stub' }, ({ path }) => ({
            contents: STUBS[path] ? `module.exports = require('./${STUBS[path]}.ts')` : '',
            resolveDir: RUNTIME,
          }))
        },
      },
    ],
  })
  return outputFiles[0]?.text ?? ''
}

/** The layout as the app hands it to the widgets. */
async function layoutText(): Promise<string> {
  const file = join(import.meta.dirname, 'widget-layout.tsx')
  const built = await transformFileAsync(file, {
    babelrc: false,
    configFile: false,
    presets: ['babel-preset-expo'],
    caller: { name: 'metro', platform: 'ios', supportsStaticESM: true },
  })
  const literal = /widgetLayout\s*=\s*(`(?:[^`\\]|\\.)*`)/s.exec(built?.code ?? '')?.[1]
  return vm.runInNewContext(literal ?? '')
}

interface Node {
  type: string
  props: { children?: Node[] | Node; modifiers?: { $type: string }[] } & Record<string, unknown>
}

const all = (node: Node): Node[] => [
  node,
  ...[node.props.children ?? []]
    .flat()
    .filter((child) => typeof child === 'object')
    .flatMap(all),
]

test('iOS draws a widget with nothing but what its runtime offers', async () => {
  const scene: WidgetScene = {
    width: 338,
    height: 158,
    words: 'A week',
    ground: ['#102030', '#3F618F'],
    picture: 'file:///ground.jpg',
    opens: 'nmwidget://calendar',
    marks: [
      {
        kind: 'boxes',
        width: 9,
        height: 9,
        radius: 2,
        paints: [{ color: '#111111' }],
        at: [
          [1, 2],
          [12, 2],
        ],
      },
      {
        kind: 'boxes',
        width: 9,
        height: 9,
        radius: 2,
        paints: [{ color: '#222222' }],
        line: 1,
        at: [[1, 2]],
      },
      {
        kind: 'words',
        x: 1,
        y: 1,
        width: 99,
        height: 9,
        size: 8,
        align: 'end',
        parts: [{ text: 'May', color: '#333333' }],
      },
      {
        kind: 'picture',
        x: 1,
        y: 1,
        width: 9,
        height: 9,
        radius: 2,
        file: 'calendar-covers/a.jpg',
      },
    ],
  }
  const [runtime, layout] = await Promise.all([widgetRuntime(), layoutText()])
  const context = vm.createContext({ console })
  vm.runInContext(runtime, context)
  vm.runInContext(`__expoWidgetLayout = (${layout})`, context)
  const render = (shown: object): Node =>
    vm.runInContext(
      `__expoWidgetRender(${JSON.stringify(shown)}, { widgetFamily: 'systemMedium', widgetContentMargins: {} })`,
      context,
    )

  const drawn = render({ folder: 'file:///shared/', systemMedium: JSON.stringify(scene) })
  const views = all(drawn)
  const ofType = (type: string) => views.filter((view) => view.type === type)
  expect(ofType('RoundedRectangleView')).toHaveLength(3)
  expect(ofType('TextView').map(({ props }) => props.text)).toEqual(['May'])
  expect(ofType('ImageView').map(({ props }) => props.uiImage)).toEqual([
    'file:///ground.jpg',
    'file:///shared/calendar-covers/a.jpg',
  ])
  expect(drawn.props.modifiers).toContainEqual(
    expect.objectContaining({ $type: 'widgetURL', url: 'nmwidget://calendar' }),
  )
  // Before the app has run once there is nothing to show.
  expect(all(render({ folder: '' })).filter(({ type }) => type === 'RoundedRectangleView')).toEqual(
    [],
  )
})
