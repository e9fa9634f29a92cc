/*
 * Shows the basic parts of the kit as four specimens: colours, fonts, buttons and icons. The lists
 * at the top decide what appears, and the component maps each list to a row, a line or an icon.
 * Colours and fonts are looked up in the current theme by key while rendering, so the samples and
 * the printed numbers come from the theme in use. Nothing here holds state, and the buttons have
 * no press handler.
 */
import { View } from 'react-native'
import paths from '@/constants/icon-paths.json'
import { Button, type ButtonProps } from '@/kit/Button'
import { IconButton } from '@/kit/IconButton'
import { Icon, isIconName } from '@/kit/icons/Icon'
import { Logo } from '@/kit/Logo'
import { Text } from '@/kit/Text'
import type { ThemeColors } from '@/theme/colors'
import type { FontRole } from '@/theme/fonts'
import { createStyles, useTheme } from '@/theme/styles'
import { getContrastRatio } from '@/utils/contrast'
import { Chapter, Row, Specimen } from './Specimen'
import { TITLE } from './samples'

/** Grounds, each with the texts that lie on it. */
const GROUNDS: [ground: keyof ThemeColors, texts: (keyof ThemeColors)[]][] = [
  ['pageBackground', ['text', 'quietText', 'brandText', 'dangerText']],
  ['background', ['text', 'quietText', 'brandText', 'dangerText']],
  ['card', ['text', 'quietText', 'brandText', 'dangerText']],
  ['entryInner', ['text', 'quietText', 'brandText', 'dangerText']],
  ['brand', ['onBrand']],
]

/**
 * The type rejects a name that is no FontRole, but it does not demand that the list be complete: a
 * role left out here is simply not shown.
 */
const FONTS: FontRole[] = ['h1', 'h2', 'h3', 'h4', 'title', 'subtitle', 'body', 'content', 'label']

/**
 * The kind prop may be undefined, hence NonNullable. As with the fonts, a kind missing from this
 * list compiles and goes unshown.
 */
const KINDS: NonNullable<ButtonProps['kind']>[] = ['primary', 'secondary', 'destructive', 'plain']

/**
 * Object.keys gives plain strings, so the filter keeps just the names that isIconName accepts
 * before they reach Icon. This runs once, when the module loads.
 */
const ICONS = Object.keys(paths).filter(isIconName)

/** Colours, type, buttons and icons. */
export function BasicShowcase() {
  // What depends on the mapped item, such as a ground's colour or a role's font, is taken from the
  // theme inline; the rest comes from styles. A ground's name takes the colour of its first text,
  // so on brand it is written in onBrand. Contrast is rounded to one decimal: a ratio of 4.46
  // reads 4.5, so a figure at a limit may lie slightly below it.
  const styles = useStyles()
  const { colors, fonts } = useTheme()
  return (
    <Chapter>
      <Specimen
        name="colors"
        about="Texts on their grounds, with the contrast between them"
        ground="edge"
      >
        {GROUNDS.map(([ground, texts]) => (
          <View key={ground} style={[styles.ground, { backgroundColor: colors[ground] }]}>
            <Text style={[styles.groundName, { color: colors[texts[0] ?? 'text'] }]}>{ground}</Text>
            <View style={styles.texts}>
              {texts.map((text) => (
                <Text key={text} style={[fonts.body, { color: colors[text] }]}>
                  {text} {getContrastRatio(colors[text], colors[ground]).toFixed(1)}
                </Text>
              ))}
            </View>
          </View>
        ))}
      </Specimen>
      <Specimen name="fonts" about="Sizes by role; they follow the font settings">
        {FONTS.map((role) => (
          <View key={role} style={styles.font}>
            <Text style={[fonts[role], styles.sample]} numberOfLines={1}>
              {TITLE}
            </Text>
            <Text style={styles.fontName}>
              {role} {fonts[role].fontSize}
            </Text>
          </View>
        ))}
      </Specimen>
      <Specimen
        name="Button"
        about="One primary button for each question; each kind can be busy or disabled"
      >
        {KINDS.map((kind) => (
          <View key={kind} style={styles.buttons}>
            <Button kind={kind} title={kind} style={styles.button} />
            <Button kind={kind} title={kind} icon="plus" busy style={styles.button} />
            <Button kind={kind} title={kind} disabled style={styles.button} />
          </View>
        ))}
        <Button title="Button" icon="plus" />
      </Specimen>
      <Specimen name="IconButton, Icon, Logo" about="Every icon that the app holds">
        <Row>
          <Logo size={44} />
          <IconButton name="dots-horizontal" accessibilityLabel="IconButton" />
          <IconButton name="pencil-outline" accessibilityLabel="IconButton, disabled" disabled />
        </Row>
        <View style={styles.icons}>
          {ICONS.map((name) => (
            <Icon key={name} name={name} />
          ))}
        </View>
      </Specimen>
    </Chapter>
  )
}

/**
 * The flex of sample gives the title the width that the role's name leaves over, so a large font
 * is cut to one line and does not push the name out. The flex of button splits a row into three
 * equal parts, whatever the titles' lengths.
 */
const useStyles = createStyles(({ fonts, colors }) => ({
  ground: { paddingHorizontal: 16, paddingVertical: 12, gap: 6 },
  groundName: { ...fonts.subtitle, fontWeight: '600' },
  texts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 4 },
  font: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  sample: { flex: 1 },
  fontName: { ...fonts.body, color: colors.quietText },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flex: 1, paddingHorizontal: 4 },
  icons: { flexDirection: 'row', flexWrap: 'wrap', gap: 16 },
}))
