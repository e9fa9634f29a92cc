import { ShowcaseScreen } from '@/components/showcase/ShowcaseScreen'
import { RootScreen } from './RootScreen'

export const ShowcaseRoot = () => <RootScreen shell={<ShowcaseScreen />} />
