import { useEffect, useState } from 'react'
import { type ImageStyle, type StyleProp, View } from 'react-native'
import { Image } from '@/kit/Image'
import { dropPictureAddress, pictureInFile } from '@/platform/picture-source'

interface StoredPictureProps {
  /** Answers the path of the file to show. */
  find: () => Promise<string>
  /** Names it: another one is looked for anew. */
  id: string
  resizeMode?: 'cover' | 'contain'
  style: StyleProp<ImageStyle>
}

/** A picture among the app's own files. */
export function StoredPicture({ find, id, resizeMode, style }: StoredPictureProps) {
  const [shown, setShown] = useState({ id: '', address: '' })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the id says which file it is.
  useEffect(() => {
    let wanted = true
    let own = ''
    find()
      .then(pictureInFile)
      .then((address) => {
        own = address
        if (wanted) setShown({ id, address })
        else dropPictureAddress(address)
      })
      .catch((error: unknown) => console.warn('[poster]:', error))
    return () => {
      wanted = false
      if (own) dropPictureAddress(own)
    }
  }, [id])
  if (shown.id !== id) return <View style={style} />
  return <Image source={{ uri: shown.address }} resizeMode={resizeMode} style={style} />
}
