import { ShowcaseScreen } from '@/app/showcase/ShowcaseScreen'
import { RootScreen } from './RootScreen'

export const ShowcaseRoot = () => <RootScreen shell={<ShowcaseScreen />} />
