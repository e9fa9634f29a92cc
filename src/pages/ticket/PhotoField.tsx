import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { createStyles, useTheme } from '@/theme/styles'
import { getFeedThumbImage } from '@/utils/images'

interface Props {
  /** Its address or path; empty without one. */
  photo: string
  onPick: () => void
  onRemove: () => void
}

/** The photo of the paper ticket. */
export function PhotoField({ photo, onPick, onRemove }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={styles.place}>
      <Press
        style={styles.square}
        onPress={onPick}
        accessibilityLabel={t(photo ? 'ticket_photo' : 'ticket_photo_add')}
        testID="ticket-photo-pick"
      >
        {photo ? (
          <Image source={{ uri: getFeedThumbImage(photo) }} style={styles.picture} />
        ) : (
          <Icon name="image-plus" size={24} color={colors.quietText} />
        )}
      </Press>
      {photo !== '' && (
        <Press
          style={styles.remove}
          onPress={onRemove}
          hitSlop={12}
          accessibilityLabel={t('ticket_photo_remove')}
          testID="ticket-photo-remove"
        >
          <Icon name="close" size={14} color="#fff" />
        </Press>
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  place: { marginVertical: 10 },
  square: {
    width: 60,
    height: 60,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
  picture: { width: '100%', height: '100%' },
  remove: {
    position: 'absolute',
    top: -8,
    right: -8,
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
}))
