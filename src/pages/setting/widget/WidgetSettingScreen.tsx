/*
 * Shows a preview of the look above three groups of rows for background, theme and shape, with a
 * dialog for the user's own colours. `useLook` holds the look being edited; the state here is just
 * which preview, year and dialog are shown. A press on a row changes the sections, from which the
 * look and so the preview follow at once. Nothing is stored until the page calls `save`.
 */
import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Segments } from '@/kit/Segments'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { createStyles } from '@/theme/styles'
import { themeDefault } from '@/theme/type-colors'
import { dayOfKey } from '@/utils/days'
import { useToday } from '@/views/calendar/useToday'
import { bgDefault, shapeDefault } from '@/views/statistics/widget-look'
import { ChoiceRow } from './ChoiceRow'
import {
  type Colored,
  hasValidWidgetCustomColors,
  resolveInitialWidgetHexSlots,
} from './color-slots'
import { MonthPreview, YearPreview } from './LookPreview'
import { hexColorsOf, Swatches } from './Swatches'
import { useLook } from './useLook'
import { WidgetColorDialog } from './WidgetColorDialog'
import { YearButton } from './YearButton'

/**
 * These lists set the order of the rows. Each entry is also the key for the title among the
 * defaults and for the data in the section, so a new choice has to exist in both.
 */
const BACKGROUNDS = ['default', 'image', 'custom'] as const
const THEMES = ['default', 'gitHub', 'custom'] as const
const SHAPES = ['default', 'square'] as const

/** How the panels in the app and the widgets on the home screen look. */
export function WidgetSettingScreen() {
  const styles = useStyles()
  const t = useText()
  const present = dayOfKey(useToday()).getFullYear()
  const [preview, setPreview] = useState<'yearly' | 'monthly'>('yearly')
  // Undefined until a year is picked, and until then the default applies. If the present year
  // turns from 2025 to 2026 meanwhile, the preview goes along; a picked year stays.
  const [year = present, setYear] = useState<number>()
  // The cast widens the type, which would otherwise be inferred as a plain string.
  const [coloring, setColoring] = useState({ visible: false, type: 'bg' as Colored })
  const { sections, look, picture, background, choose, pickPicture, save } = useLook()
  const { bg, theme, shape } = sections

  const mixColors = (type: Colored) => setColoring({ visible: true, type })
  // Keeps the type, because the dialog still gets its title and colours from it while it closes.
  // Going back to 'bg' would swap the content of a closing theme dialog.
  const closeColors = () => setColoring(({ type }) => ({ visible: false, type }))
  // A press on the row of own colours has three outcomes. Without enough valid colours the dialog
  // opens, as there is nothing to choose yet. With them, the first press chooses them, and a
  // further press, now that they are selected, opens the dialog to change them.
  const chooseCustom = (type: Colored) => {
    const known = hasValidWidgetCustomColors(sections[type], type)
    if (!known || sections[type].selected === 'custom') mixColors(type)
    else choose(type, 'custom')
  }

  // Takes the data of whichever choice, which may also be the path of a picture or missing. Such
  // data yields no colours, and the resulting `false` draws nothing.
  const colorsOf = (data: unknown): ReactNode => {
    const colors = hexColorsOf(data)
    return colors.length > 0 && <Swatches colors={colors} />
  }
  /** What the rows of the user's own colours have in common. */
  const custom = (type: Colored) => ({
    // Spread after the row's own `onChoose`, which it thereby replaces. Editing is offered as soon
    // as one colour can be shown, whereas choosing needs the full set to be valid.
    onChoose: () => chooseCustom(type),
    onEdit: hexColorsOf(sections[type].data.custom).length > 0 ? () => mixColors(type) : undefined,
  })

  // The image row depends on whether there is a picture. With one, a press chooses it and the edit
  // button picks another; without one, the press starts picking, and `pickPicture` chooses the
  // image itself once it has a file. These props come last in the row so that they win over the
  // general ones.
  return (
    <SettingPage
      title={t('setting_widget')}
      action={preview === 'yearly' && <YearButton year={year} onChange={setYear} />}
      onSave={save}
      testID="widget-setting"
    >
      <View style={styles.preview}>
        <Segments
          segments={[
            { value: 'yearly', label: t('widget_preview_yearly') },
            { value: 'monthly', label: t('widget_preview_monthly') },
          ]}
          value={preview}
          onChange={setPreview}
          accessibilityLabel={t('setting_widget')}
          filled
          testID="widget-preview"
        />
        {preview === 'yearly' ? (
          <YearPreview {...look} background={background} year={year} />
        ) : (
          <MonthPreview {...look} background={background} />
        )}
      </View>
      <SettingGroup title={t('widget_background')}>
        {BACKGROUNDS.map((choice) => (
          <ChoiceRow
            key={choice}
            title={t(bgDefault[choice].title)}
            chosen={choice === bg.selected}
            onChoose={() => choose('bg', choice)}
            picture={colorsOf(bg.data[choice])}
            {...(choice === 'custom' && custom('bg'))}
            {...(choice === 'image' &&
              (picture
                ? {
                    picture: <Image source={{ uri: picture }} style={styles.thumbnail} />,
                    onEdit: pickPicture,
                  }
                : { onChoose: pickPicture }))}
            testID={`widget-bg-${choice}`}
          />
        ))}
      </SettingGroup>
      <SettingGroup title={t('widget_theme')}>
        {THEMES.map((choice) => (
          <ChoiceRow
            key={choice}
            title={t(themeDefault[choice].title)}
            chosen={choice === theme.selected}
            onChoose={() => choose('theme', choice)}
            picture={colorsOf(theme.data[choice])}
            {...(choice === 'custom' && custom('theme'))}
            testID={`widget-theme-${choice}`}
          />
        ))}
      </SettingGroup>
      <SettingGroup title={t('widget_shape')}>
        {SHAPES.map((choice) => (
          <ChoiceRow
            key={choice}
            title={t(shapeDefault[choice].title)}
            chosen={choice === shape.selected}
            onChoose={() => choose('shape', choice)}
            picture={
              <View style={[styles.shape, shape.data[choice] === 'Circle' && styles.circle]} />
            }
            testID={`widget-shape-${choice}`}
          />
        ))}
      </SettingGroup>
      <WidgetColorDialog
        visible={coloring.visible}
        type={coloring.type}
        initialColors={resolveInitialWidgetHexSlots(sections[coloring.type], coloring.type)}
        onCancel={closeColors}
        onConfirm={(colors) => {
          // Puts the colours into the section's `custom` data and selects them in one step. The
          // dialog leaves closing to this handler.
          choose(coloring.type, 'custom', colors)
          closeColors()
        }}
      />
    </SettingPage>
  )
}

/**
 * `circle` is laid over `shape` and replaces its radius of 4 by 10, half of the 20 it measures,
 * which makes it round.
 */
const useStyles = createStyles(({ colors }) => ({
  preview: { gap: 12 },
  thumbnail: {
    width: 60,
    height: 30,
    borderRadius: 6,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.inactiveColor,
  },
  shape: { width: 20, height: 20, borderRadius: 4, borderWidth: 2, borderColor: colors.quietText },
  circle: { borderRadius: 10 },
}))
