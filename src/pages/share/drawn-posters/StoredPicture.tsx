import { useEffect, useRef, useState } from 'react'
import { type ImageStyle, type StyleProp, View } from 'react-native'
import { Image } from '@/kit/Image'
import { onceInView } from '@/platform/in-view'
import { dropPictureAddress, pictureInFile } from '@/platform/picture-source'

interface StoredPictureProps {
  /** Answers the path of the file to show. */
  find: () => Promise<string>
  /** It is read only when it comes into view. */
  lazy?: boolean
  resizeMode?: 'cover' | 'contain'
  style: StyleProp<ImageStyle>
}

/** A picture among the app's own files, always the same one. */
export function StoredPicture({ find, lazy = false, resizeMode, style }: StoredPictureProps) {
  const place = useRef<View>(null)
  const [address, setAddress] = useState('')
  // biome-ignore lint/correctness/useExhaustiveDependencies: the file stays the same.
  useEffect(() => {
    if (!place.current) return
    let wanted = true
    let own = ''
    const show = (found: string) => {
      if (!wanted) return dropPictureAddress(found)
      own = found
      setAddress(found)
    }
    const read = () => {
      const reading = find().then(pictureInFile).then(show)
      reading.catch((error: unknown) => console.warn('[poster]:', error))
    }
    const stopWatching = lazy ? onceInView(place.current, read) : read()
    return () => {
      wanted = false
      stopWatching?.()
      if (own) dropPictureAddress(own)
    }
  }, [])
  return (
    <View ref={place} style={style}>
      {address !== '' && (
        <Image source={{ uri: address }} resizeMode={resizeMode} style={FILLING} />
      )}
    </View>
  )
}

const FILLING = { width: '100%', height: '100%' } as const
