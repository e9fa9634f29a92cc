import type { ComponentProps } from 'react'
import { Image } from '@/kit/Image'

/** Enough for titles that are printed large on covers. */
const BLUR = 24

interface Props extends Pick<ComponentProps<typeof Image>, 'contentPosition' | 'lazy' | 'onError'> {
  uri: string
  radius?: number
}

/** A blurred picture that fills the box around it, which must cut off what lies outside. */
export function BlurredPicture({ uri, radius = BLUR, ...props }: Props) {
  // The blur thins out at the picture's edges.
  const edge = -2 * radius
  return (
    <Image
      {...props}
      source={{ uri }}
      blurRadius={radius}
      cachePolicy="memory-disk"
      style={{
        position: 'absolute',
        top: edge,
        left: edge,
        right: edge,
        bottom: edge,
        // Until it is there, the box shows its own ground.
        backgroundColor: 'transparent',
      }}
    />
  )
}
