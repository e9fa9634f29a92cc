/*
 * Draws a sample card inside a CaptureFrame and saves it to the photo library at a press of the
 * button. The card's ref and the awaited pictures are the two things that tie display and capture
 * together: the frame fills the ref, the context hands the pictures object to what lies below it,
 * and captureCard receives both.
 */
import { useRef } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { AwaitedPicturesContext, useAwaitedPictures } from '@/kit/awaited-pictures'
import { Button } from '@/kit/Button'
import { CaptureFrame } from '@/kit/CaptureFrame'
import { Text } from '@/kit/Text'
import { saveToLibrary } from '@/platform/photo-library'
import { createStyles } from '@/theme/styles'
import { CardCover } from '@/views/posters/CardCover'
import { captureCard } from '@/views/posters/capture-card'
import { Specimen } from './Specimen'
import { PHOTOS } from './samples'

/**
 * Latin and Chinese script in one string. It is used once for a title limited to one line and
 * three times over for a text limited to two.
 */
const LONG = 'One Hundred Years of Solitude 百年孤独：马孔多的布恩迪亚家族七代人的故事'

/** A card as people save it, with what captures lose most easily. */
export function CardSpecimen() {
  const styles = useStyles()
  const t = useText()
  const card = useRef<View>(null)
  // The same object must go to the context and to captureCard; with two different ones the capture
  // would know nothing of the covers in this card.
  const pictures = useAwaitedPictures()
  const save = async () => {
    // The ref is null while the card is not mounted, and then a press does nothing.
    if (!card.current) return
    await saveToLibrary(await captureCard(card.current, pictures, { quality: 1 }), 'card')
  }
  return (
    <Specimen
      name="CardCover, captureCard"
      about="A card, saved as a picture of what the screen shows"
    >
      <AwaitedPicturesContext value={pictures}>
        <CaptureFrame view={card} style={styles.card} testID="card">
          <Text style={styles.title} numberOfLines={1}>
            {LONG}
          </Text>
          <View style={styles.covers}>
            {/* Browser tests answer this address. */}
            {[PHOTOS.upright, PHOTOS.wide, '/showcase-cover.png'].map((uri) => (
              <CardCover key={uri} uri={uri} style={styles.cover} />
            ))}
          </View>
          <Text style={styles.small} numberOfLines={2}>
            {`${LONG} ${LONG} ${LONG}`}
          </Text>
        </CaptureFrame>
      </AwaitedPicturesContext>
      <Button title={t('save')} onPress={() => void save()} testID="save-card" />
    </Specimen>
  )
}

/**
 * The covers' shadow is shifted down by 3 and blurred by 8, so it reaches about 11 below them; the
 * bottom margin of 16 leaves room for it.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  card: { backgroundColor: colors.pageBackground, padding: 16, marginBottom: 12 },
  title: { ...fonts.title, marginBottom: 12 },
  covers: { flexDirection: 'row', gap: 8 },
  cover: {
    flex: 1,
    height: 130,
    marginBottom: 16,
    borderRadius: 8,
    boxShadow: '0 3px 8px rgba(0, 0, 0, 0.4)',
  },
  small: { ...fonts.body, color: colors.quietText },
}))
