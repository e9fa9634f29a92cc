/*
 * Draws the bundled picture of a service as a square, 38 wide unless the caller asks otherwise.
 */
import { Image } from 'expo-image'
import type { Service } from '@/importers/due'
import douban from '../../../../assets/img/sync/douban.png'
import letterboxd from '../../../../assets/img/sync/letterboxd.png'
import weread from '../../../../assets/img/sync/weread.png'

/**
 * Indexed by `Service`, so each service needs a picture here.
 */
const PLATFORM_ICONS = { douban, weread, letterboxd }

export const PlatformIcon = ({ service, size = 38 }: { service: Service; size?: number }) => (
  <Image
    source={PLATFORM_ICONS[service]}
    style={{ width: size, height: size }}
    accessibilityLabel=""
  />
)
