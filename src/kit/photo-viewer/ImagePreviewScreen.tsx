import { goBack } from '@/utils/navigation'
import { useParams } from '../useParams'
import { PhotoPager } from './PhotoPager'

export function ImagePreviewScreen() {
  const params = useParams('ImagePreview')
  return <PhotoPager photos={params.photos} initIndex={params.initIndex} close={goBack} />
}
