/*
 * Offers the ways to save or send the finished picture. The sheet knows nothing about how a
 * picture is made: it receives the functions of PictureExport, and a table ties each of them to an
 * icon, a label and a colour. Pressing an entry closes the sheet and starts its function.
 */
import { View } from 'react-native'
import type { IconName } from '@/constants/icon-name'
import { type TextKey, useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { PictureExport } from './usePictureExport'

interface ShareSheetProps {
  visible: boolean
  close: () => void
  actions: PictureExport
}

/** Where the picture can go. */
export function ShareSheet({ visible, close, actions }: ShareSheetProps) {
  const t = useText()
  return (
    <BottomSheet visible={visible} close={close} title={t('share')} testID="share-sheet">
      <Actions {...actions} />
    </BottomSheet>
  )
}

/**
 * Each name is both the key looked up in the actions and part of the testID, so it must match a
 * function of PictureExport; satisfies checks that while the literal types are kept. An empty
 * colour means that the tile keeps its themed background and the icon takes the text colour; any
 * other colour fills the tile and turns the icon white.
 */
const ACTIONS = [
  { name: 'onSave', icon: 'download', label: 'save', color: '' },
  { name: 'onWxChat', icon: 'chat-outline', label: 'wx', color: '#2f9e5b' },
  { name: 'onWxTimeline', icon: 'earth', label: 'wx_timeline', color: '#2f9e5b' },
] as const satisfies { name: keyof PictureExport; icon: IconName; label: TextKey; color: string }[]

/**
 * The spread in ShareSheet makes the functions into props, so the props object is itself the
 * PictureExport that is looked up by name.
 */
function Actions(actions: PictureExport) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const close = useCloseDialog()
  return (
    <View style={styles.content}>
      <View style={styles.hint}>
        <Icon name="information-outline" size={18} color={colors.quietText} />
        <Text style={styles.hintText}>
          由于系统对图片大小的限制，保存的图片可能会出现空白现象，请调整展示数量
        </Text>
      </View>
      <View style={styles.actions}>
        {ACTIONS.map(({ name, icon, label, color }) => (
          <Press
            key={name}
            style={styles.action}
            onPress={() => {
              // Closing is asked for first, and the action then starts in the same press. Its
              // result is not awaited here, so nothing in this sheet reports how it ended.
              close()
              actions[name]()
            }}
            testID={`share-${name}`}
          >
            <View style={[styles.tile, color !== '' && { backgroundColor: color }]}>
              <Icon name={icon} size={28} color={color ? '#fff' : colors.text} />
            </View>
            <Text style={styles.label}>{t(label)}</Text>
          </Press>
        ))}
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { gap: 24, padding: 16 },
  hint: { flexDirection: 'row', gap: 8 },
  hintText: { ...fonts.body, flex: 1, color: colors.quietText },
  actions: { flexDirection: 'row', justifyContent: 'space-evenly' },
  action: { width: 96, alignItems: 'center', gap: 8 },
  tile: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: colors.entryInner,
  },
  label: { ...fonts.body, textAlign: 'center' },
}))
