/*
 * Draws the square tiles of a cover grid: one for a cover that can be chosen, one that leads
 * elsewhere for a new picture. Neither tile keeps state. The parent decides which cover is
 * selected and passes it down, and a press goes straight back up through onPress, so the look
 * changes when the parent renders again. Both tiles share one stylesheet, which gives them the
 * same frame.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { getOrigin } from '@/utils/origins'
import type { CoverCandidate } from './covers'

interface Props {
  cover: CoverCandidate
  selected: boolean
  onPress: () => void
}

export function CoverCell({ cover, selected, onPress }: Props) {
  const styles = useStyles()
  // The candidate holds a code for its source; the text looked up here serves both as the caption
  // and as the spoken label, since the picture itself says nothing to a screen reader.
  const origin = getOrigin(cover.origin)
  return (
    <Press
      style={[styles.cell, selected && styles.selected]}
      onPress={onPress}
      accessibilityRole="radio"
      aria-checked={selected}
      accessibilityLabel={origin}
      testID="cover"
    >
      <Image source={{ uri: getItemThumbImage(cover) }} style={styles.picture} />
      <View style={styles.mark}>
        <Icon
          name={selected ? 'check-circle' : 'checkbox-blank-circle-outline'}
          size={24}
          color={selected ? CHOSEN : '#fff'}
        />
      </View>
      <Text style={styles.origin} numberOfLines={1}>
        {origin}
      </Text>
    </Press>
  )
}

/** Leads to the photo library. */
export function LibraryCell({ onPress }: { onPress: () => void }) {
  const styles = useStyles()
  const t = useText()
  return (
    <Press
      style={styles.cell}
      onPress={onPress}
      accessibilityLabel={t('entry_photos')}
      testID="cover-library"
    >
      <View style={[styles.picture, styles.library]}>
        <View style={styles.camera}>
          <Icon name="camera-outline" size={28} color="#fff" />
        </View>
      </View>
    </Press>
  )
}

/**
 * Colours both the border and the check mark of a selected tile, so the two stay alike.
 */
const CHOSEN = '#34c759'
const SHADE = 'rgba(0,0,0,0.55)'

/**
 * The cell has its border at all times, transparent until selected, so choosing a cover changes a
 * colour and does not shift the picture by 2. The height follows from the column width: 150 wide
 * gives 213 high. The radius of the mark is half its icon's 24, which makes the shade a circle.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  cell: {
    aspectRatio: 50 / 71,
    margin: 6,
    borderRadius: 10,
    overflow: 'hidden',
    borderWidth: 2,
    borderColor: 'transparent',
  },
  selected: { borderColor: CHOSEN },
  picture: { width: '100%', height: '100%' },
  mark: {
    position: 'absolute',
    top: 8,
    right: 8,
    borderRadius: 12,
    backgroundColor: SHADE,
  },
  origin: {
    ...fonts.body,
    position: 'absolute',
    right: 8,
    bottom: 8,
    maxWidth: '80%',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 10,
    overflow: 'hidden',
    color: '#fff',
    backgroundColor: SHADE,
  },
  library: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.entryLine },
  camera: {
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: SHADE,
  },
}))
