/*
 * Shows the current cover in a sheet, or a placeholder when there is none, with one button to
 * choose another and one to go back to the first. It keeps no state and changes nothing itself:
 * both buttons call the parent, which owns the cover and the sheet's visibility. The remaining
 * props pass untouched to EntrySheet.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { createStyles, useTheme } from '@/theme/styles'
import { fieldText } from '@/works/entry-fields'
import { EntrySheet, type SheetFrame } from './EntrySheet'

interface Props extends SheetFrame {
  label: string
  /**
   * Empty when there is no cover, which brings up the placeholder and turns the wording from
   * replacing to adding. While it equals original, the reset button is disabled.
   */
  uri: string
  /** The cover with which the form opened. */
  original: string
  /** The work has a record, for which the catalogues may know covers. */
  hasRecord: boolean
  /**
   * With a record this leads to the cover gallery, so the button speaks of replacing or adding;
   * without one it goes straight to the photo library, and the button says so.
   */
  choose: () => void
  reset: () => void
}

export function CoverSheet({ label, uri, original, hasRecord, choose, reset, ...frame }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const change = fieldText(t, uri ? 'entry_replace' : 'entry_add', label)
  return (
    <EntrySheet {...frame} title={fieldText(t, 'entry_change_cover', label)}>
      <SheetScrollView contentContainerStyle={styles.body}>
        {uri ? (
          <Image source={{ uri }} style={styles.cover} accessibilityLabel={label} />
        ) : (
          <View style={[styles.cover, styles.none]}>
            <Icon name="image-outline" size={40} color={colors.quietText} />
          </View>
        )}
        <Button
          style={styles.button}
          icon={hasRecord ? undefined : 'image-outline'}
          title={hasRecord ? change : t('entry_photos')}
          onPress={choose}
          testID="entry-cover-choose"
        />
        <Button
          kind="plain"
          title={fieldText(t, 'entry_reset_cover', label)}
          onPress={reset}
          disabled={uri === original}
          testID="entry-cover-reset"
        />
      </SheetScrollView>
    </EntrySheet>
  )
}

/**
 * The placeholder takes the cover style too and so has the same 133 by 178, which keeps the
 * buttons in place whether or not there is a picture.
 */
const useStyles = createStyles(({ colors }) => ({
  body: { alignItems: 'center', gap: 8, paddingHorizontal: 16, paddingTop: 8 },
  cover: { width: 133, height: 178, borderRadius: 10, marginBottom: 12 },
  none: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.entryInner },
  button: { alignSelf: 'stretch' },
}))
