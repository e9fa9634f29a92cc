/*
 * Shows a poster, the wait for it or the reason why there is none, in a dialog over the page. The
 * parent chooses among the three through Shown, Content draws the matching one, and usePlaces fits
 * a 2:3 frame and the close button into the window. Sharing and deleting are offered for an image
 * alone: Poster closes the dialog and then calls the parent, which does the actual work.
 * usePercent is exported so that a view outside the dialog can show the same progress from the
 * same start time.
 */
import { useEffect, useState } from 'react'
import { ScrollView, useWindowDimensions, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { Dialog, useCloseDialog } from '@/kit/overlays/Dialog'
import { Spinner } from '@/kit/Spinner'
import { Standing } from '@/kit/Standing'
import { Text } from '@/kit/Text'
import type { PosterScope } from '@/services/image-service/posters'
import { createStyles } from '@/theme/styles'
import { getDrawingProgress } from './prompts/styles'
import { StoredPicture } from './StoredPicture'

/** What the dialog over the posters shows. */
export type Shown =
  | { kind: 'loading'; startedAt: number }
  | { kind: 'error'; text: string }
  | { kind: 'image'; uri: string; scope: PosterScope }

/** The percent by the clock: a page that nobody sees has slow timers. */
export function usePercent(startedAt: number | undefined): number {
  // Date.now is passed uncalled, so React runs it for the first render and not again on later
  // ones.
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (startedAt === undefined) return
    // A tick reads the clock instead of adding a second. If ticks stop 10 seconds after the start
    // and resume at 70, the next one yields 70, not 11.
    const timer = setInterval(() => setNow(Date.now()), 1000)
    // Runs on unmount and when startedAt changes; without it an old timer would go on beside the
    // new one.
    return () => clearInterval(timer)
  }, [startedAt])
  // Milliseconds become seconds here: 30000 ms since the start are passed on as 30.
  return startedAt === undefined ? 0 : getDrawingProgress((now - startedAt) / 1000)
}

interface PosterActions {
  onShare: (uri: string) => void
  /**
   * The scope travels with the uri from Shown down to Poster and back up here, so the parent
   * learns where the poster belongs without looking it up.
   */
  onDelete: (poster: { uri: string; scope: PosterScope }) => void
}

interface PosterPreviewProps extends PosterActions {
  visible: boolean
  close: () => void
  /**
   * Required even when visible is false, so Content has something to draw in either case.
   */
  shown: Shown
}

/** Of the window's. */
const MOST_WIDTH = 0.92
const MOST_HEIGHT = 0.9
const CLOSE = 44
const GAP = 16
/**
 * Width over height: a frame 600 high is 400 wide.
 */
const RATIO = 2 / 3
/** Messages and questions need it. */
const LEAST_WIDTH = 240

/** The close button stands under the frame; in low windows beside it, so that both fit. */
function usePlaces() {
  const window = useWindowDimensions()
  const width = window.width * MOST_WIDTH
  const height = window.height * MOST_HEIGHT
  // The width a frame may have when the button and the gap take 44 + 16 = 60 from the height. A
  // window of 400 × 800 allows 368 × 720, so this is 660 × 2/3 = 440, and the frame gets the
  // smaller 368.
  const under = (height - CLOSE - GAP) * RATIO
  // A window of 800 × 400 allows 736 × 360, and under is 300 × 2/3 = 200, less than 240. With the
  // button beside it, the frame may use the full height: 360 × 2/3 = 240, well below the 676 that
  // the width leaves.
  return under < LEAST_WIDTH
    ? { isBeside: true, frame: Math.min(width - CLOSE - GAP, height * RATIO) }
    : { isBeside: false, frame: Math.min(width, under) }
}

/** A poster, the wait for it, or why there is none. */
export function PosterPreview({ visible, close, shown, ...actions }: PosterPreviewProps) {
  const styles = useStyles()
  const t = useText()
  const { isBeside, frame } = usePlaces()
  return (
    <Dialog
      visible={visible}
      // At once: what comes while it closes opens it again.
      onRequestClose={close}
      width={isBeside ? frame + GAP + CLOSE : frame}
      overlayBackgroundColor="rgba(0,0,0,0.85)"
      containerStyle={[styles.dialog, isBeside && styles.line]}
      accessibilityLabel={t('share_calendar_template_ai')}
      testID="ai-preview"
    >
      <Content shown={shown} width={frame} {...actions} />
    </Dialog>
  )
}

/**
 * Tells Standing whether the content is another one. Two images differ by their uri, whereas a new
 * error text or start time keeps the same key.
 */
const keyOf = (shown: Shown): string => (shown.kind === 'image' ? shown.uri : shown.kind)

type ContentProps = { shown: Shown; width: number } & PosterActions

function Content({ shown, width, ...actions }: ContentProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  // A hook has to run on every render, whatever the kind; undefined keeps its timer off while an
  // image or an error is shown.
  const percent = usePercent(shown.kind === 'loading' ? shown.startedAt : undefined)
  return (
    <>
      <Standing content={keyOf(shown)} style={[styles.frame, { width }]}>
        {shown.kind === 'loading' && (
          <View style={styles.message}>
            <Spinner size="large" color="#fff" />
            <Text style={styles.percent} testID="ai-percent">{`${percent}%`}</Text>
            <Text style={styles.text}>{t('share_calendar_ai_generating_desc')}</Text>
          </View>
        )}
        {shown.kind === 'error' && (
          <ScrollView contentContainerStyle={styles.message}>
            <Icon name="alert-circle-outline" size={48} color="#fff" />
            <Text style={styles.text} accessibilityRole="alert" selectable testID="ai-error">
              {shown.text}
            </Text>
          </ScrollView>
        )}
        {shown.kind === 'image' && <Poster key={shown.uri} {...shown} {...actions} />}
      </Standing>
      <IconButton
        name="close"
        color="#fff"
        style={styles.close}
        onPress={close}
        accessibilityLabel={t('share_calendar_ai_preview_close')}
        testID="ai-preview-close"
      />
    </>
  )
}

type PosterProps = { uri: string; scope: PosterScope } & PosterActions

function Poster({ uri, scope, onShare, onDelete }: PosterProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  // Content keys Poster by uri, so this starts as false for another picture and an open question
  // cannot carry over to a poster it was not asked about.
  const [asking, setAsking] = useState(false)
  return (
    <>
      <StoredPicture find={async () => uri} resizeMode="contain" style={styles.picture} />
      {asking ? (
        <Standing content="question" style={styles.question}>
          <Text style={styles.text}>{t('share_calendar_ai_delete_confirm')}</Text>
          <View style={styles.answers}>
            <Button
              kind="secondary"
              title={t('cancel')}
              onPress={() => setAsking(false)}
              style={styles.answer}
              testID="ai-delete-cancel"
            />
            <Button
              kind="destructive"
              title={t('delete')}
              onPress={() => {
                // The close request goes first, so that anything the parent shows in answer to the
                // deletion comes after it and is not closed along with this poster.
                close()
                onDelete({ uri, scope })
              }}
              style={styles.answer}
              testID="ai-delete-confirm"
            />
          </View>
        </Standing>
      ) : (
        <>
          <IconButton
            name="delete-outline"
            color="#fff"
            style={[styles.corner, styles.left]}
            onPress={() => setAsking(true)}
            accessibilityLabel={t('delete')}
            testID="ai-delete"
          />
          <IconButton
            name="export-variant"
            color="#fff"
            style={[styles.corner, styles.right]}
            onPress={() => {
              // The same order as for deleting: close, then hand over.
              close()
              onShare(uri)
            }}
            accessibilityLabel={t('share')}
            testID="ai-share"
          />
        </>
      )}
    </>
  )
}

/**
 * The frame gets just its width from usePlaces; the height follows from aspectRatio. RATIO, GAP
 * and MOST_HEIGHT are used here as well as there, so the computed sizes and the drawn ones change
 * together.
 */
const useStyles = createStyles(({ fonts }) => ({
  dialog: {
    maxHeight: `${MOST_HEIGHT * 100}%`,
    alignItems: 'center',
    gap: GAP,
    borderRadius: 16,
    backgroundColor: 'transparent',
  },
  line: { flexDirection: 'row' },
  frame: {
    maxWidth: '100%',
    aspectRatio: RATIO,
    borderRadius: 16,
    backgroundColor: '#1c1d22',
    overflow: 'hidden',
  },
  message: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    padding: 24,
  },
  percent: { ...fonts.h1, fontWeight: '600', fontVariant: ['tabular-nums'], color: '#fff' },
  text: { ...fonts.subtitle, color: '#fff', textAlign: 'center' },
  picture: { width: '100%', height: '100%' },
  corner: { position: 'absolute', top: 8, borderRadius: 22, backgroundColor: 'rgba(0,0,0,0.5)' },
  left: { left: 8 },
  right: { right: 8 },
  question: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    gap: 16,
    padding: 16,
    backgroundColor: 'rgba(0,0,0,0.8)',
  },
  answers: { flexDirection: 'row', gap: 12 },
  answer: { flex: 1 },
  close: { borderRadius: 22, backgroundColor: 'rgba(255,255,255,0.16)' },
}))
