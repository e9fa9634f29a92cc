/*
 * Draws a ticket as a card: a ground, the poster, the torn edge and the printed details. A stored
 * row is first converted to display fields, while the form passes such fields itself, so both end
 * in the same inner component. That one works out the cover and one palette, then hands the
 * palette to each printed part, which keeps the text colours matched to the ground. The card can
 * be pressed only if a handler is given; the photo button lies over it and works on its own.
 */
import { StyleSheet, View } from 'react-native'
import { convertRecordToTicket } from '@/db/conversions'
import { useText } from '@/i18n/i18n'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import type { Ticket, TicketDisplay } from '@/types/record'
import { DateFormatter } from '@/utils/dates'
import { getItemThumbImage } from '@/utils/images'
import { navigation } from '@/utils/navigation'
import { BlurredPicture } from '@/views/BlurredPicture'
import { TicketTear } from './TicketTear'
import {
  getTicketGradientColors,
  getTicketTextPalette,
  type TicketTextPalette,
} from './ticket-looks'

/** What a stub shows; nothing is drawn without a film. */
export interface TicketFields extends Omit<TicketDisplay, 'id' | 'item'> {
  /**
   * Null while the form has no film yet; the inner component gets the item only after that case is
   * ruled out.
   */
  item: TicketDisplay['item'] | null
}

interface Opens {
  /** Absent where the card leads nowhere. */
  onPress?: () => void
}

/** A cinema ticket as a paper stub: a stored one, or the one that is being filled in. */
export function TicketStub({ onPress, ...props }: Opens & ({ ticket: Ticket } | TicketFields)) {
  // The ticket property tells the two shapes apart, so fields from a form must not carry a
  // property of that name.
  const { item, ...fields } = 'ticket' in props ? convertRecordToTicket(props.ticket) : props
  // Without an item the expression itself is the result, and React draws nothing for null.
  return item && <Stub {...fields} item={item} onPress={onPress} />
}

/**
 * Expects an item that is there. The remaining ticket fields are passed on together to the palette
 * and the header.
 */
function Stub({ item, onPress, ...ticket }: Omit<TicketDisplay, 'id'> & Opens) {
  const styles = useStyles()
  const cover = getItemThumbImage(item)
  // An empty address means that the work has no picture. The palette must know this too: a ticket
  // set to the cover ground but without a cover falls back to the gradient, and its text colours
  // have to suit that.
  const hasCover = cover !== ''
  const palette = getTicketTextPalette({ ...ticket, hasCover })
  const card = (
    <>
      {ticket.bgType === 'cover' && hasCover ? (
        <CoverGround uri={cover} />
      ) : (
        <Gradient
          colors={getTicketGradientColors(ticket.bgColor)}
          towards="diagonal"
          style={StyleSheet.absoluteFill}
        />
      )}
      <Image source={{ uri: cover, id: item.id }} style={styles.poster} cachePolicy="memory-disk" />
      <TicketTear mode={palette.mode} />
      <View style={styles.details}>
        <Header {...ticket} title={item.title} palette={palette} />
        <ShowTime time={ticket.time} palette={palette} />
        <View style={styles.places}>
          <Place name="PRICE" value={ticket.price} palette={palette} isShort />
          <Place name="HALL" value={ticket.hall} palette={palette} />
          <Place name="ROW" value={ticket.seat.row} palette={palette} isShort />
          <Place name="SEAT" value={ticket.seat.seat} palette={palette} isShort />
        </View>
      </View>
    </>
  )
  // The frame is what the photo button is placed against, so the button stays outside the rounded,
  // clipped card and keeps its own press.
  return (
    <View style={styles.frame} testID="ticket-stub">
      {onPress ? (
        <Press style={styles.card} pressedOpacity={0.82} onPress={onPress} testID="ticket">
          {card}
        </Press>
      ) : (
        <View style={styles.card}>{card}</View>
      )}
      {/* Beside the card: a control within another one is none for screen readers and keys. */}
      {ticket.scanImage !== '' && (
        <PhotoButton photo={ticket.scanImage} color={palette.scanIconColor} />
      )}
    </View>
  )
}

/**
 * Lays black over the blurred cover, from 0.34 opacity at one corner to 0.56 at the other, so that
 * a bright picture does not drown the text. It is hidden from screen readers as mere decoration.
 */
function CoverGround({ uri }: { uri: string }) {
  const styles = useStyles()
  return (
    <View style={styles.coverGround} aria-hidden>
      <BlurredPicture uri={uri} />
      <Gradient
        colors={['#000', '#000']}
        opacities={[0.34, 0.56]}
        towards="diagonal"
        style={StyleSheet.absoluteFill}
      />
    </View>
  )
}

interface Printed {
  palette: TicketTextPalette
}

/**
 * The title is optional because it comes from the item, not from the ticket.
 */
type HeaderProps = Printed &
  Pick<TicketDisplay, 'cinema' | 'movieType' | 'scanImage'> & { title?: string }

function Header({ cinema, movieType, scanImage, title, palette }: HeaderProps) {
  const styles = useStyles()
  // Empty parts are dropped before the join: a language without a type gives just the language,
  // with no space after it, and two empty parts give an empty text, which is not drawn.
  const format = [movieType.language, movieType.type].filter(Boolean).join(' ')
  const { cinemaTagBg, cinemaTagBorderColor, cinemaTextColor } = palette
  // False for a transparent colour, which a style array skips, so the tag then has no border width
  // that would take up room.
  const border = cinemaTagBorderColor !== 'transparent' && {
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: cinemaTagBorderColor,
  }
  return (
    <View>
      <View style={[styles.cinemaLine, scanImage !== '' && styles.besidePhoto]}>
        <View style={[styles.tag, { backgroundColor: cinemaTagBg }, border]}>
          <Text style={[styles.small, { color: cinemaTextColor }]} numberOfLines={2}>
            {cinema || '请输入影院'}
          </Text>
        </View>
        {format !== '' && (
          <Text style={[styles.small, { color: palette.movieTypeColor }]} numberOfLines={1}>
            {format}
          </Text>
        )}
      </View>
      <Text style={[styles.title, { color: palette.titleColor }]} numberOfLines={2}>
        {title}
      </Text>
    </View>
  )
}

/**
 * A form without a time shows a sample date and hour, so the stub keeps its shape while it is
 * being filled in. With a time, the same moment is formatted twice, once for each tag.
 */
function ShowTime({ time, palette }: Printed & Pick<TicketDisplay, 'time'>) {
  const styles = useStyles()
  const parts = time
    ? [DateFormatter(time, 'YY/MM/DD'), DateFormatter(time, 'HH:mm')]
    : ['18/04/23', '14:30']
  return (
    <View style={styles.times}>
      {parts.map((text, index) => (
        <View key={index} style={[styles.tag, { backgroundColor: palette.timeTagBg }]}>
          <Text style={[styles.small, { color: palette.timeTagTextColor }]}>{text || NONE}</Text>
        </View>
      ))}
    </View>
  )
}

/**
 * Stands for a missing price, hall, row or seat, and for a time that formats to an empty text.
 */
const NONE = 'N/A'

interface PlaceProps extends Printed {
  name: string
  value?: string
  /** Keeps its room on one line; a hall may have a long name. */
  isShort?: boolean
}

/**
 * Short places don't shrink, take at most 36% of the line and stay on one line. The hall gives way
 * instead: it shrinks and wraps to as many as three lines.
 */
function Place({ name, value, palette, isShort }: PlaceProps) {
  const styles = useStyles()
  return (
    <View style={[styles.place, isShort && styles.short]}>
      <Text
        style={[styles.small, { color: palette.seatLabelColor, opacity: palette.seatLabelOpacity }]}
        numberOfLines={1}
      >
        {name}
      </Text>
      <Text
        style={[styles.value, { color: palette.seatValueColor }]}
        numberOfLines={isShort ? 1 : 3}
      >
        {value || NONE}
      </Text>
    </View>
  )
}

/**
 * Opens the preview with a list of just this photo, hence the index 0. The touch area reaches 10
 * beyond the icon on each side.
 */
function PhotoButton({ photo, color }: { photo: string; color: string }) {
  const styles = useStyles()
  const t = useText()
  return (
    <Press
      style={styles.photo}
      hitSlop={10}
      onPress={() => navigation.navigate('ImagePreview', { initIndex: 0, photos: [photo] })}
      accessibilityLabel={t('ticket_photo')}
      testID="ticket-photo"
    >
      <Icon name="image-outline" size={scale(24)} color={color} />
    </Press>
  )
}

/** In layout units. */
const WIDTH = 450

/** Of the card's width, which a window that has become narrow makes smaller. */
const share = (length: number): `${number}%` => `${(length / WIDTH) * 100}%`

/**
 * Scaled lengths stay fixed while shares follow the real width of the card. The poster is 100 of
 * 450 units, about 22.2%, and its height follows from the 100 to 142 ratio. The right margin of
 * the details is 30 of 450, about 6.7%.
 */
const useStyles = createStyles(({ fonts }) => ({
  frame: { width: scale(WIDTH), maxWidth: '100%', alignSelf: 'center' },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: scale(16),
    overflow: 'hidden',
  },
  coverGround: { ...StyleSheet.absoluteFill, backgroundColor: '#1C1C1E' },
  poster: {
    width: share(100),
    aspectRatio: 100 / 142,
    margin: scale(10),
    borderRadius: scale(8),
  },
  details: {
    flex: 1,
    alignSelf: 'stretch',
    justifyContent: 'space-between',
    gap: scale(8),
    margin: scale(10),
    marginRight: share(30),
  },
  // A long cinema has a line of its own.
  cinemaLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: scale(5) },
  besidePhoto: { marginRight: scale(8) },
  tag: {
    maxWidth: '100%',
    paddingHorizontal: scale(10),
    paddingVertical: scale(3),
    borderRadius: scale(16),
  },
  small: { ...fonts.body },
  title: {
    ...fonts.h3,
    fontWeight: 'bold',
    lineHeight: Math.ceil(fonts.h3.fontSize * 1.4),
    marginTop: scale(2),
  },
  times: { flexDirection: 'row', flexWrap: 'wrap', gap: scale(10) },
  places: { flexDirection: 'row', justifyContent: 'space-between', gap: scale(8) },
  place: { flexShrink: 1 },
  short: { flexShrink: 0, maxWidth: '36%' },
  value: { ...fonts.title, fontWeight: 'bold' },
  photo: { position: 'absolute', top: scale(10), right: scale(10) },
}))
