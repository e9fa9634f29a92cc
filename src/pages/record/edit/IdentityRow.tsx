/*
 * Draws the head of the form: the cover at the left, and beside it the type, the title and the
 * subtitle. Cover and type open sheets, whereas the two texts are edited in place and reported
 * through change. Both inputs are registered with the form through inputRef. The return key leads
 * from the title to the next field, and from the subtitle onward only if a number field follows.
 */
import { useRef } from 'react'
import { type TextInput, View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { focusNextField } from '@/platform/next-field'
import { createStyles, useTheme } from '@/theme/styles'
import { fieldText } from '@/works/entry-fields'
import type { EntryPart } from './entry-part'
import { GrowingInput } from './GrowingInput'

/** A pasted text may bring line breaks. */
const inOneLine = (text: string): string => text.replace(/\s*[\r\n]+\s*/g, ' ')

/** What tells the work from others: cover, type, title and subtitle. */
export function IdentityRow({
  form: { fields, values },
  change,
  open,
  held,
  inputRef,
  canChangeType,
}: EntryPart & { canChangeType: boolean }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // A second hold on the title input, beside the form's own, so that the pencil button can focus
  // it.
  const title = useRef<TextInput>(null)
  const cover = t(fields.labels.cover)
  const subtitle = t(fields.labels.subtitle)
  const type = t(builtKey(`tab_${fields.type}`))
  // The date counts as a fact but is no text input. With pubdate alone the length is 1 and the
  // subtitle's return key closes the keyboard; with pubdate and episodes it is 2 and the key leads
  // on. The subtitle has to pass its submitBehavior itself, because GrowingInput would otherwise
  // keep the focus.
  const hasNumbers = fields.facts.length > 1
  const registerTitle = inputRef('title')

  // An empty cover shows the placeholder and the wording for adding; any other value is used as
  // the picture's address, with the wording for replacing. Title and subtitle wrap on screen but
  // hold no line breaks: "Part one", a break and "Part two" reach the form as "Part one Part two",
  // with the spaces around the break folded into one.
  return (
    <View style={styles.row}>
      <Press
        style={styles.poster}
        onPress={() => open('cover')}
        accessibilityLabel={fieldText(t, values.cover ? 'entry_replace' : 'entry_add', cover)}
        testID="entry-cover"
      >
        {values.cover ? (
          <Image source={{ uri: values.cover }} style={styles.picture} />
        ) : (
          <View style={styles.none}>
            <Icon name="image-outline" size={32} color={colors.quietText} />
          </View>
        )}
        <View style={styles.caption}>
          <Icon name="camera-outline" size={14} color="#fff" />
          <Text style={styles.captionText} numberOfLines={2}>
            {fieldText(t, values.cover ? 'entry_replace' : 'entry_add', cover)}
          </Text>
        </View>
      </Press>
      <View style={styles.texts}>
        {canChangeType ? (
          <Press style={styles.chip} onPress={() => open('type')} hitSlop={8} testID="entry-type">
            <Text style={styles.type}>{type}</Text>
            <Icon name="chevron-down" size={16} color={colors.text} />
          </Press>
        ) : (
          <View style={styles.chip}>
            <Text style={styles.type}>{type}</Text>
          </View>
        )}
        <View style={styles.line}>
          <GrowingInput
            ref={(input) => {
              // An input takes a single ref, so this callback serves both holders. React also
              // calls it with null when the input goes away, which clears both.
              title.current = input
              registerTitle(input)
            }}
            style={styles.title}
            value={values.title}
            onChangeText={(text) => change('title', inOneLine(text))}
            onSubmitEditing={focusNextField}
            returnKeyType="next"
            placeholder={t(fields.labels.title)}
            accessibilityLabel={t(fields.labels.title)}
            held={held}
            testID="entry-title"
          />
          <IconButton
            name="pencil-outline"
            size={18}
            color={colors.quietText}
            onPress={() => title.current?.focus()}
            accessibilityLabel={fieldText(t, 'entry_replace', t(fields.labels.title))}
            testID="entry-title-edit"
          />
        </View>
        <View style={styles.line}>
          {!values.subtitle && <Icon name="plus" size={16} color={colors.quietText} />}
          <GrowingInput
            ref={inputRef('subtitle')}
            style={styles.subtitle}
            value={values.subtitle}
            onChangeText={(text) => change('subtitle', inOneLine(text))}
            onSubmitEditing={hasNumbers ? focusNextField : undefined}
            submitBehavior={hasNumbers ? 'submit' : 'blurAndSubmit'}
            returnKeyType={hasNumbers ? 'next' : 'done'}
            placeholder={fieldText(t, 'entry_add', subtitle)}
            accessibilityLabel={subtitle}
            held={held}
            testID="entry-subtitle"
          />
        </View>
      </View>
    </View>
  )
}

/**
 * The least height of the subtitle's box. The padding is what one line leaves of it, halved: a
 * line height of 20 gives 12 above and 12 below, so one line fills exactly 44 and two lines make
 * 64. A change here moves the padding along with it.
 */
const SUBTITLE = 44

const useStyles = createStyles(({ colors, fonts }) => {
  // Keeps the title in proportion to the theme's title font, so that it follows the user's text
  // size: 15 becomes 23, and 18 becomes 27.6, rounded to 28. The line height below is derived from
  // the rounded size, 28.75 for 23.
  const titleSize = Math.round((Number(fonts.title.fontSize) * 23) / 15)
  return {
    row: { flexDirection: 'row', gap: 16 },
    poster: {
      width: 108,
      height: 153,
      borderRadius: 10,
      overflow: 'hidden',
      backgroundColor: colors.card,
    },
    picture: { width: '100%', height: '100%' },
    none: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingBottom: 28 },
    caption: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      minHeight: 28,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 4,
      paddingHorizontal: 4,
      paddingVertical: 2,
      backgroundColor: 'rgba(70,70,76,0.85)',
    },
    captionText: { ...fonts.body, flexShrink: 1, color: '#fff', textAlign: 'center' },
    texts: { flex: 1, gap: 4 },
    chip: {
      minHeight: 30,
      flexDirection: 'row',
      alignItems: 'center',
      alignSelf: 'flex-start',
      gap: 4,
      paddingHorizontal: 12,
      borderRadius: 15,
      backgroundColor: colors.card,
    },
    type: { ...fonts.subtitle },
    line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    title: {
      flex: 1,
      paddingVertical: 8,
      fontSize: titleSize,
      lineHeight: titleSize * 1.25,
      fontWeight: 'bold',
    },
    // A text of several lines begins at the top of its box, not in the middle, where the sign is.
    subtitle: {
      ...fonts.subtitle,
      flex: 1,
      minHeight: SUBTITLE,
      paddingVertical: (SUBTITLE - fonts.subtitle.lineHeight) / 2,
    },
  }
})
