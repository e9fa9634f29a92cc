/*
 * Shows a review in a dialog, with its quote below when there is one, and offers to import it. The
 * dialog is opened from elsewhere through the `WxReadFeed` handle, whose `show` brings the review
 * and the callbacks. Pressing the button closes the dialog first and then runs `save`, which works
 * on the values it was given and so does not need the dialog any more.
 */
import { ScrollView, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { askToSignIn } from '@/kit/ask-to-sign-in'
import { Button } from '@/kit/Button'
import { GlobalOverlay } from '@/kit/overlays/GlobalOverlay'
import { Text } from '@/kit/Text'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { WxReadReviewInfo } from '@/types/recognition'
import { WxReadFeed } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { ItemDetailOverlayHeader } from '@/views/ItemDetailOverlayHeader'
import { importReview } from './import-review'

/** Shows a scanned WeRead review, which can become a note. */
export function WxReadFeedView() {
  const styles = useStyles()
  const t = useText()
  const database = useDatabase()

  // Takes the review and `onSave` as arguments because the dialog that supplied them is already
  // closing when this runs.
  const save = async (review: WxReadReviewInfo, onSave?: () => void) => {
    // The user is read from the store at the moment of the press. Without a `uid` nothing is
    // written and `onSave` is not called.
    if (!store.get(userInfoAtom).uid) return askToSignIn()
    // Failures are caught inside the callback, so `whileLoading` gets a plain true or false to
    // pass on and a failed import does not reject out of `save`.
    const done = await whileLoading(async () => {
      try {
        await importReview(database, review)
        showMsg(t('review_import_done'))
        return true
      } catch (error) {
        tellFailure('review import', error, 'review_import_failed')
        return false
      }
    })
    // Reached after the loading has ended; a failed import leaves `onSave` uncalled.
    if (done) onSave?.()
  }

  // `ended` passes the end of the dialog on to whoever opened it: `recognize` gives its `release`
  // as `close`, so scanning goes on only then. In the button, `close()` must answer truthy for
  // `save` to start, which keeps a second tap from importing again.
  return (
    <GlobalOverlay
      handle={WxReadFeed}
      ended={({ close }) => close?.()}
      label={({ item }) => item.title}
      width="85%"
      containerStyle={styles.dialog}
      testID="review"
    >
      {({ item, feed, onSave }, close) => (
        <>
          <ItemDetailOverlayHeader item={item} image={item.pic} />
          <ScrollView style={styles.panel} contentContainerStyle={styles.texts}>
            <Text style={styles.content} testID="review-text">
              {feed.content}
            </Text>
            {feed.quote !== '' && (
              <>
                <View style={styles.divider}>
                  <View style={styles.line} />
                  <Text style={styles.quiet}>{t('note_tool_quote')}</Text>
                  <View style={styles.line} />
                </View>
                <Text style={styles.quiet} testID="review-quote">
                  {feed.quote}
                </Text>
              </>
            )}
          </ScrollView>
          <View style={styles.foot}>
            <Button
              title={t('review_import')}
              // One import for each showing.
              onPress={() => close() && void save({ item, feed }, onSave)}
              testID="review-import"
            />
          </View>
        </>
      )}
    </GlobalOverlay>
  )
}

/**
 * Line heights are one and a half times the font size, rounded to whole numbers: a size of 15
 * would give 22.5 and so 23.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  dialog: { height: 400, paddingTop: 16 },
  panel: { flex: 1, borderTopWidth: 1, borderColor: colors.entryLine },
  texts: { gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  content: { ...fonts.title, lineHeight: Math.round((fonts.title.fontSize ?? 0) * 1.5) },
  divider: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  line: { flexShrink: 1, width: 100, height: 1, backgroundColor: colors.entryLine },
  quiet: {
    ...fonts.subtitle,
    lineHeight: Math.round((fonts.subtitle.fontSize ?? 0) * 1.5),
    color: colors.quietText,
  },
  foot: { padding: 16, paddingTop: 8 },
}))
