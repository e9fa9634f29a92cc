import { Loading } from '@/kit/Loading'

/** Stands in a tab until its page is first built. */
export const LazyPlaceholder = Loading
