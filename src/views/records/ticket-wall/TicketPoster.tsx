/*
 * Draws the poster area of one ticket in layers: a sign in the palette's accent, the picture over
 * it, and a small badge in the corner. usePictureWatch decides between sign and picture: the sign
 * shows when there is no address, when loading outlasts the hook's wait, or after an error. The
 * picture reports back to that hook through its load and error handlers, so the two have to stay
 * wired together.
 */
import { StyleSheet, View } from 'react-native'
import { COMMON } from '@/constants/common'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { passOfItem } from '@/views/records/record-item'
import { useInkStyles } from './ink-styles'
import type { TicketPalette } from './palettes'
import type { TicketCard } from './ticket-list'
import { usePictureWatch } from './usePictureWatch'

interface Props {
  card: TicketCard
  palette: TicketPalette
}

/** The picture of the work, or its sign, with the rating or the number of the viewing on it. */
export function TicketPoster({ card: { movie, coverHeight, rating }, palette }: Props) {
  const styles = useStyles()
  const ink = useInkStyles()
  const uri = getItemThumbImage(movie)
  // With signed and failed taken out, watch holds just onLoad and onError, which are spread onto
  // the Image. A slow picture stays mounted along with the sign, so that a late onLoad can still
  // take the sign away; an error unmounts it.
  const { signed, failed, ...watch } = usePictureWatch(uri)
  // The text from passOfItem wins over the rating. Without it, 4.5 gives "★4.5", while a rating of
  // null or 0 gives no badge.
  const badge = passOfItem(movie) || (rating ? `★${rating}` : '')
  return (
    <View
      style={[
        styles.frame,
        { height: coverHeight, borderColor: palette.border, backgroundColor: palette.accentSoft },
      ]}
      testID={`movie-ticket-poster-${movie.id}`}
    >
      {signed && (
        <View style={[styles.print, { borderColor: palette.accent }]}>
          <View style={[styles.stamp, { borderColor: palette.accent }]}>
            <Icon
              name={movie.type === COMMON.SHOW ? 'drama-masks' : 'filmstrip'}
              size={16}
              color={palette.accent}
            />
          </View>
        </View>
      )}
      {uri && !failed && (
        <Image source={{ uri }} style={styles.picture} cachePolicy="memory-disk" {...watch} />
      )}
      {badge !== '' && (
        <View style={styles.badge}>
          <Text style={[ink.small, styles.badgeText]} numberOfLines={1}>
            {badge}
          </Text>
        </View>
      )}
    </View>
  )
}

/**
 * The frame clips its children to the rounded corners. The picture's own ground is transparent, so
 * the tint of the frame shows until it has loaded.
 */
const useStyles = createStyles(({ fonts }) => ({
  frame: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: scale(2.5),
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
  },
  picture: { width: '100%', height: '100%', backgroundColor: 'transparent' },
  print: {
    position: 'absolute',
    top: scale(6),
    right: scale(6),
    bottom: scale(6),
    left: scale(6),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 1,
    borderWidth: StyleSheet.hairlineWidth,
    opacity: 0.75,
  },
  stamp: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    borderWidth: 1,
  },
  badge: {
    position: 'absolute',
    top: scale(3),
    right: scale(3),
    paddingHorizontal: scale(3.5),
    paddingVertical: scale(1),
    borderRadius: scale(2),
    backgroundColor: 'rgba(18, 18, 18, 0.72)',
  },
  badgeText: { ...fonts.faceBold, color: '#fff' },
}))
