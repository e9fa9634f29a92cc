import { useRef } from 'react'
import { ScrollView, View } from 'react-native'
import { Gradient } from '@/components/Gradient'
import { IconButton } from '@/components/IconButton'
import { Image } from '@/components/Image'
import { Press } from '@/components/Press'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { getItemThumbImage } from '@/utils/images'

/** More covers than these go beyond the strip's ends. */
const FITTING = 9

interface Props {
  picks: readonly UserItem[]
  onRemove: (item: UserItem) => void
  onClear: () => void
}

/** The covers of what is picked; a tap on one takes it out again. */
export function PickedStrip({ picks, onRemove, onClear }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const strip = useRef<ScrollView>(null)
  const goesOn = picks.length > FITTING
  if (picks.length === 0) {
    return (
      <View style={styles.strip}>
        <Text style={styles.hint}>{t('chose_date')}</Text>
      </View>
    )
  }
  const ground = colors.pageBackground
  return (
    <View style={styles.strip} testID="picked">
      <View style={styles.window}>
        <ScrollView
          ref={strip}
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="always"
          onContentSizeChange={() => {
            if (goesOn) strip.current?.scrollToEnd({ animated: true })
          }}
          contentContainerStyle={[styles.covers, goesOn && styles.wide]}
        >
          {picks.map((item) => (
            <Press
              key={item.id}
              onPress={() => onRemove(item)}
              hitSlop={4}
              accessibilityLabel={`${t('delete')} ${item.title}`}
              testID="picked-item"
            >
              <Image source={{ uri: getItemThumbImage(item) }} style={styles.cover} />
            </Press>
          ))}
        </ScrollView>
        {goesOn && (
          <>
            <Gradient colors={[ground, ground]} fadeIn style={[styles.fade, styles.fadeRight]} />
            <Gradient colors={[ground, ground]} fadeIn style={[styles.fade, styles.fadeLeft]} />
          </>
        )}
      </View>
      <IconButton
        name="close-circle"
        size={23}
        color={colors.quietText}
        onPress={onClear}
        accessibilityLabel={t('entry_clear_date')}
        testID="picked-clear"
      />
    </View>
  )
}

const COVER_HEIGHT = 51.6
const FADE = 20

const useStyles = createStyles(({ colors, fonts }) => ({
  strip: {
    minHeight: COVER_HEIGHT + 16,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 16,
    paddingRight: 4,
    borderBottomWidth: 1,
    borderBottomColor: colors.entryLine,
  },
  hint: { ...fonts.title, color: colors.quietText },
  window: { flex: 1 },
  covers: { gap: 4 },
  wide: { paddingHorizontal: 16 },
  cover: { width: 36, height: COVER_HEIGHT, borderRadius: 2 },
  fade: { position: 'absolute', top: 0, bottom: 0, width: FADE },
  fadeRight: { right: 0 },
  fadeLeft: { left: 0, transform: [{ scaleX: -1 }] },
}))
