import { Loading } from '@/components/Loading'

/** Stands in a tab until its page is first built. */
export const LazyPlaceholder = Loading
