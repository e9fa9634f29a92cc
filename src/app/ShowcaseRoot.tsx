import { RootScreen } from './RootScreen'
import { ShowcaseScreen } from './showcase/ShowcaseScreen'

export const ShowcaseRoot = () => <RootScreen shell={<ShowcaseScreen />} />
