import { registerRootComponent } from 'expo'
import { RootScreen } from './RootScreen'

registerRootComponent(RootScreen)
