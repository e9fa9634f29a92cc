import { useEffect, useEffectEvent, useState } from 'react'
import { RELAY_URL } from '@/constants/settings'
import { heldPicture, holdPicture } from '@/platform/held-pictures.web'
import type { WholePictureProps } from './WholePicture'

const FITS = { cover: 'cover', contain: 'contain', stretch: 'fill' } as const

/** A page may capture only those pictures whose bytes it has, so it shows just these. */
export function WholePicture({
  uri,
  size,
  headers,
  resizeMode,
  onLoad,
  onError,
}: WholePictureProps) {
  const { width, height } = size
  const [address, setAddress] = useState(() => heldPicture({ uri, size }))
  const fail = useEffectEvent(onError)
  useEffect(() => {
    let wanted = true
    const picture = holdPicture({ uri, size: { width, height }, headers, relay: RELAY_URL })
    picture.address.then(
      (address) => wanted && setAddress(address),
      () => wanted && fail(),
    )
    return () => {
      wanted = false
      picture.release()
    }
  }, [uri, width, height, headers])
  if (!address) return null
  return (
    <img
      alt=""
      src={address}
      decoding="async"
      draggable={false}
      onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) =>
        onLoad({ width: naturalWidth, height: naturalHeight })
      }
      onError={onError}
      style={{
        position: 'absolute',
        inset: 0,
        width: '100%',
        height: '100%',
        objectFit: FITS[resizeMode],
      }}
    />
  )
}
