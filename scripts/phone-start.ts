/**
 * Starts the app as a phone does, without a phone: `tsx scripts/phone-start.ts android`, after
 * `expo export --no-bytecode` has put the bundles into PHONE_BUNDLES. All code of the app runs,
 * React Native's included; only the native side has stand-ins. Ends well once the first screen stands
 * and Android has got a widget.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import vm from 'node:vm'
import sqlite from 'node-sqlite3-wasm'

const os = process.argv[2] === 'ios' ? 'ios' : 'android'
const folder = process.env.PHONE_BUNDLES ?? 'dist'

/** New users are asked for consent once Home is there. This answer is drawn last. */
const LAST_TEXT = '同意'

type Members = Record<PropertyKey, unknown>

function fail(error: unknown): never {
  const text = error instanceof Error ? (error.stack ?? error.message) : String(error)
  console.error(`${os}: ${text.split('\n', 8).join('\n')}`)
  process.exit(1)
}
process.on('uncaughtException', fail)
setTimeout(() => fail(screenStands ? 'no widget was drawn' : 'the first screen never came'), 30_000)

/** Whatever is not given is there all the same: a function, or a class, that does nothing. */
const standIn = (given: Members = {}): Members =>
  new Proxy(given, {
    get(_, name) {
      function nothing() {
        // The app only hands on what the native side makes, but looks at its kind. A list is known as
        // one even when it was made outside the app's context; a plain object is not.
        return /^(create|clone)/.test(String(name)) ? [] : undefined
      }
      return given[name] ?? nothing
    },
  })

interface Statement {
  read(values: object): Members[]
}

class NativeDatabase {
  database = new sqlite.Database()
  async initAsync() {}
  async execAsync(sql: string) {
    this.database.exec(sql)
  }
  async prepareAsync(statement: Statement, sql: string) {
    statement.read = (values) => this.database.all(sql, Object.values(values))
  }
  async closeAsync() {
    this.database.close()
  }
}

class NativeStatement implements Statement {
  read: Statement['read'] = () => []
  getColumnNamesAsync = async (): Promise<string[]> => []
  getAllAsync = async (): Promise<unknown[][]> => []
  async runAsync(_: unknown, values: object) {
    const [first = {}, ...others] = this.read(values)
    this.getColumnNamesAsync = async () => Object.keys(first)
    this.getAllAsync = async () => others.map((row) => Object.values(row))
    return { firstRowValues: Object.values(first) }
  }
  async stepAsync() {}
  async finalizeAsync() {}
}

class Path {
  uri = ''
  validatePath() {}
}

/** Android wakes the app to have a widget drawn, without a screen. */
let widgetDrawn = os === 'ios'
let screenStands = false

function end(): void {
  if (!screenStands || !widgetDrawn) return
  console.log(`${os}: ${[...texts].join(' | ')}`)
  process.exit()
}

class Widget {
  updateTimeline() {}
}

const WINDOW = { x: 0, y: 0, width: 393, height: 852, scale: 1, fontScale: 1 }

/** What the start reads from the native side. */
const MODULES: Record<string, Members> = {
  DeviceInfo: { Dimensions: { window: WINDOW } },
  PlatformConstants: { Version: 36, osVersion: '26.0' },
  NativeMicrotasksCxx: { queueMicrotask },
  NativePerformanceCxx: { now: () => performance.now() },
  ExpoLocalization: { getLocales: () => [] },
  ExpoSQLite: { NativeDatabase, NativeStatement, defaultDatabaseDirectory: '' },
  AndroidWidget: {
    getWidgetInfo: async () => [],
    drawWidgetById() {
      widgetDrawn = true
      end()
    },
  },
  ExpoWidgets: { widgetsDirectory: '', Widget },
  FileSystem: { FileSystemFile: Path, FileSystemDirectory: Path },
}

function nativeModule(name: string): Members | undefined {
  // Not installed, but other packages look for them and use what they find.
  if (/^Expo(Go|Observe|Updates)$/.test(name)) return undefined
  const module = MODULES[name] ?? {}
  return standIn({ ...module, getConstants: () => module })
}

interface AppRegistry {
  runApplication(name: string, parameters: object): void
  startHeadlessTask(id: number, name: string, data: object): void
}

const texts = new Set<string>()
let sendEvent: (target: unknown, name: string, event: object) => void = () => {}
let appRegistry: () => AppRegistry = () => fail('the app never registered itself')

const phone: Members = {
  setTimeout,
  clearTimeout,
  setInterval,
  clearInterval,
  requestAnimationFrame: (draw: () => void) => setTimeout(draw, 16),
  cancelAnimationFrame: clearTimeout,
  TextEncoder,
  RN$Bridgeless: true,
  // Errors that the app survives come here too, by console.error.
  RN$handleException: fail,
  RN$registerCallableModule(name: string, get: () => AppRegistry) {
    if (name === 'AppRegistry') appRegistry = get
  },
  RN$LegacyInterop_UIManager_getConstants: () => ({}),
  RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
  __turboModuleProxy: nativeModule,
  nativeModuleProxy: {},
  nativeFabricUIManager: standIn({
    registerEventHandler(handler: typeof sendEvent) {
      sendEvent = handler
    },
    createNode(_: unknown, view: string, _root: unknown, props: Members, target: unknown) {
      if (props?.text) texts.add(String(props.text))
      if (view === 'RNCSafeAreaProvider') {
        // It shows nothing until it is told how much room there is.
        const insets = { top: 24, bottom: 16, left: 0, right: 0 }
        setTimeout(() => sendEvent(target, 'topInsetsChange', { insets, frame: WINDOW }))
      }
      return []
    },
    completeRoot() {
      screenStands = texts.has(LAST_TEXT)
      end()
    },
  }),
  expo: standIn({ modules: new Proxy({}, { get: (_, name) => nativeModule(String(name)) }) }),
  __workletsModuleProxy: standIn(),
  __reanimatedModuleProxy: standIn(),
}
phone.global = phone

const exported = JSON.parse(readFileSync(join(folder, 'metadata.json'), 'utf8'))
const bundle = join(folder, exported.fileMetadata[os].bundle)
vm.runInNewContext(readFileSync(bundle, 'utf8'), phone, { filename: bundle, displayErrors: false })
if (os === 'android') {
  const widget = { widgetName: 'NomraYear', widgetId: 1, width: 326, height: 156 }
  const task = { ...widget, widgetAction: 'WIDGET_ADDED' }
  appRegistry().startHeadlessTask(1, 'RNWidgetBackgroundTask', task)
}
appRegistry().runApplication('main', { rootTag: 1, fabric: true })
