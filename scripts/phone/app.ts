import { copyFileSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import vm from 'node:vm'
import { Display, type Members } from './display.js'
import { asPhonesRead, LACKS } from './engine.js'
import type { Ask } from './files.js'
import { nativeModules, standIn } from './native.js'
import { BUNDLES } from './settings.js'

type System = 'android' | 'ios'

interface AppRegistry {
  runApplication(name: string, parameters: object): void
  startHeadlessTask(id: number, name: string, data: object): void
}

interface Surroundings {
  /** For the phone's files. */
  folder: string
  ask: Ask
  tell: (fault: unknown) => void
}

const PICTURE = join(import.meta.dirname, '../../server/test-pictures/sideways.jpg')

const config = {
  validAttributes: {},
  directEventTypes: { topLoad: { registrationName: 'onLoad' } },
}

/** The app's own code with React Native's, in a world of its own. */
export class App {
  readonly display = new Display()
  /** How many widgets have been drawn. */
  widgets = 0
  private registry = (): AppRegistry => {
    throw new Error('the app never registered itself')
  }

  constructor(os: System, { folder, ask, tell }: Surroundings) {
    const picture = join(folder, 'picture.jpg')
    copyFileSync(PICTURE, picture)
    const drawWidget = () => {
      this.widgets++
    }
    const find = nativeModules({ folder, picture: String(pathToFileURL(picture)), ask, drawWidget })
    const phone: Members = {
      setTimeout,
      clearTimeout,
      setInterval,
      clearInterval,
      requestAnimationFrame: (draw: (time: number) => void) =>
        setTimeout(() => draw(performance.now()), 16),
      cancelAnimationFrame: clearTimeout,
      TextEncoder,
      atob,
      btoa,
      RN$Bridgeless: true,
      // Errors that the app survives come here too, by console.error.
      RN$handleException: tell,
      RN$registerCallableModule: (name: string, get: () => AppRegistry) => {
        if (name === 'AppRegistry') this.registry = get
      },
      RN$LegacyInterop_UIManager_getConstants: () => ({
        AccessibilityEventTypes: { typeViewFocused: 8 },
      }),
      RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
      __turboModuleProxy: find,
      nativeModuleProxy: {},
      nativeFabricUIManager: standIn(this.display.manager),
      expo: standIn({
        modules: new Proxy({}, { get: (_, name) => find(String(name)) }),
        getViewConfig: () => config,
        __expo_app_identifier__: '',
      }),
      __workletsModuleProxy: standIn(),
      __reanimatedModuleProxy: standIn(),
      // There is one thread only, so animations run as they do where their authors test them.
      jest: {},
      __customSerializationRegistry: [{ determine: () => true, pack: () => 0 }],
      _getAnimationTimestamp: () => performance.now(),
    }
    phone.global = phone
    const exported = JSON.parse(readFileSync(join(BUNDLES, 'metadata.json'), 'utf8'))
    const filename = join(BUNDLES, exported.fileMetadata[os].bundle)
    const script = asPhonesRead(readFileSync(filename, 'utf8'), tell)
    vm.createContext(phone)
    vm.runInContext(LACKS, phone)
    vm.runInContext(script, phone, { filename, displayErrors: false })
  }

  open(): void {
    this.registry().runApplication('main', { rootTag: 1, fabric: true })
  }

  /** Android wakes the app to have a widget drawn, without a screen. */
  addWidget(): void {
    const widget = { widgetName: 'NomraYear', widgetId: 1, width: 326, height: 156 }
    const task = { ...widget, widgetAction: 'WIDGET_ADDED' }
    this.registry().startHeadlessTask(1, 'RNWidgetBackgroundTask', task)
  }
}
