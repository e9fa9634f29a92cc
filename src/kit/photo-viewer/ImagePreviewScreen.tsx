import { type RouteProp, useRoute } from '@react-navigation/native'
import type { RootParams } from '@/types/routes'
import { goBack } from '@/utils/navigation'
import { PhotoPager } from './PhotoPager'

export function ImagePreviewScreen() {
  const { params } = useRoute<RouteProp<RootParams, 'ImagePreview'>>()
  return <PhotoPager photos={params.photos} initIndex={params.initIndex} close={goBack} />
}
