/*
 * Shows the covers as a grid of thumbnails in a dialog at the bottom of the screen. The parent
 * owns the visibility and the chosen cover; this component keeps no state and only reports a pick
 * or a wish to close.
 */
import { FlatList, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Image } from '@/kit/Image'
import { Dialog } from '@/kit/overlays/Dialog'
import { SheetTitle } from '@/kit/overlays/PickerBar'
import { Press } from '@/kit/Press'
import { createStyles } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'

interface Props {
  visible: boolean
  /**
   * Each cover serves as the key of its cell, so the list must hold no duplicates.
   */
  covers: readonly string[]
  onPick: (cover: string) => void
  onClose: () => void
}

/**
 * Tied to the width of a place below: four times 22% is 88% of a line, which leaves 12% for the
 * three gaps. Another number of columns needs another width.
 */
const COLUMNS = 4

/** Lets the user choose among the covers of a list's works. */
export function CoverPicker({ visible, covers, onPick, onClose }: Props) {
  const styles = useStyles()
  const t = useText()
  return (
    <Dialog
      visible={visible}
      bottom
      width="95%"
      onDismiss={onClose}
      accessibilityLabel={t('shared_list_cover_pick_title')}
      testID="cover-picker"
    >
      <View style={styles.bar}>
        <SheetTitle>{t('shared_list_cover_pick_title')}</SheetTitle>
      </View>
      <FlatList
        data={covers}
        numColumns={COLUMNS}
        keyExtractor={(cover) => cover}
        style={styles.list}
        contentContainerStyle={styles.covers}
        columnWrapperStyle={styles.line}
        renderItem={({ item, index }) => (
          <Press
            style={styles.place}
            onPress={() => {
              // Passes on the cover as it was given, not the thumbnail address that is displayed.
              // A pick also calls onClose, whereas cancelling or dismissing calls onClose alone.
              onPick(item)
              onClose()
            }}
            accessibilityLabel={`${t('shared_list_cover_label')} ${index + 1}`}
            testID="cover-choice"
          >
            <Image source={{ uri: getItemThumbImage({ image: item }) }} style={styles.cover} />
          </Press>
        )}
      />
      <View style={styles.foot}>
        <Button kind="secondary" title={t('cancel')} onPress={onClose} testID="cover-cancel" />
      </View>
    </Dialog>
  )
}

/**
 * The list does not grow beyond its content, so a few covers make a low dialog, and it may shrink,
 * so that many covers scroll while the cancel button keeps its place.
 */
const useStyles = createStyles(() => ({
  bar: { minHeight: 40, justifyContent: 'center', paddingHorizontal: 16 },
  list: { flexGrow: 0, flexShrink: 1 },
  covers: { gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  line: { gap: 12 },
  place: { width: '22%' },
  cover: { width: '100%', aspectRatio: 0.7, borderRadius: 6 },
  foot: { paddingHorizontal: 16, paddingTop: 12 },
}))
