import { useRoute } from '@react-navigation/native'
import type { AllParams } from '@/types/routes'

/** What the screen was opened with, and what other screens have handed back to it since. */
export function useParams<R extends keyof AllParams>(name: R): Readonly<AllParams[R]> {
  const route = useRoute()
  if (route.name !== name)
    throw new Error(`the parameters of ${name} were asked for in ${route.name}`)
  return route.params as Readonly<AllParams[R]>
}
