import { useAtomValue } from 'jotai'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Segments } from '@/kit/Segments'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import { useAlone } from '@/kit/useAlone'
import { widgetConfigAtom } from '@/state/statistics'
import { createStyles } from '@/theme/styles'
import { themeDefault } from '@/theme/type-colors'
import { dayOfKey } from '@/utils/days'
import { showLoading, showMsg } from '@/utils/toast'
import { useToday } from '@/views/calendar/useToday'
import { useWidgetBackground } from '@/views/statistics/useWidgetBackground'
import { bgDefault, getWidgetBackgroundLook, shapeDefault } from '@/views/statistics/widget-look'
import { WIDGET_PICTURE, widgetPictureName } from '@/views/statistics/widget-picture'
import { ChoiceRow } from './ChoiceRow'
import {
  type Colored,
  hasValidWidgetCustomColors,
  resolveInitialWidgetHexSlots,
} from './color-slots'
import { MonthPreview, YearPreview } from './LookPreview'
import { type LookSections, lookOf, sectionsOf } from './look-sections'
import { hexColorsOf, Swatches } from './Swatches'
import { clearPictures, saveLook } from './save-look'
import { WidgetColorDialog } from './WidgetColorDialog'
import { YearButton } from './YearButton'

const BACKGROUNDS = ['default', 'image', 'custom'] as const
const THEMES = ['default', 'gitHub', 'custom'] as const
const SHAPES = ['default', 'square'] as const

/** How the panels in the app and the widgets on the home screen look. */
export function WidgetSettingScreen() {
  const styles = useStyles()
  const t = useText()
  const present = dayOfKey(useToday()).getFullYear()
  const config = useAtomValue(widgetConfigAtom)
  const [edited, setEdited] = useState<Partial<LookSections>>({})
  /** The file of a picture that is not saved yet. */
  const [picked, setPicked] = useState('')
  const [preview, setPreview] = useState<'yearly' | 'monthly'>('yearly')
  const [year = present, setYear] = useState<number>()
  const [coloring, setColoring] = useState({ visible: false, type: 'bg' as Colored })
  const picking = useAlone()
  const saving = useAlone()

  // What was not touched here follows changes from elsewhere.
  const sections = { ...sectionsOf(config), ...edited }
  const { bg, theme, shape } = sections
  const look = lookOf(sections)
  const kept = { selected: 'image', data: bg.data.image } as const
  const { widgetBgImage } = useWidgetBackground(kept)
  const picture = picked || widgetBgImage
  const background = getWidgetBackgroundLook(look.bg, bg.selected === 'image' ? picture : '')

  const edit = (change: (current: LookSections) => Partial<LookSections>) =>
    setEdited((edits) => ({ ...edits, ...change({ ...sectionsOf(config), ...edits }) }))
  const chooseBackground = (selected: typeof bg.selected) =>
    edit((current) => ({ bg: { ...current.bg, selected } }))
  const chooseTheme = (selected: typeof theme.selected) =>
    edit((current) => ({ theme: { ...current.theme, selected } }))

  const clear = useEffectEvent(() => clearPictures(widgetPictureName(kept)))
  useEffect(() => () => void clear(), [])

  const pickPicture = () =>
    picking.alone(async () => {
      try {
        const options = { mediaType: 'photo', cropping: true, ...WIDGET_PICTURE } as const
        setPicked((await SelectPictureWithPermission(options)).path)
        chooseBackground('image')
      } catch (error) {
        if (!isExplained(error)) showMsg(t('record_cover_select_failed'))
      }
    })

  const save = () =>
    saving.alone(async () => {
      void showLoading(true, '', 500)
      const newPicture = bg.selected === 'image' ? picked : ''
      const saved = await saveLook(look, newPicture)
      if (!saved) return showMsg(t('save_failed'))
      if (!newPicture) return
      const image = saved.bg?.data ?? ''
      edit((current) => ({ bg: { ...current.bg, data: { ...current.bg.data, image } } }))
      setPicked((latest) => (latest === newPicture ? '' : latest))
    })

  const mixColors = (type: Colored) => setColoring({ visible: true, type })
  const chooseCustom = (type: Colored) => {
    const known = hasValidWidgetCustomColors(sections[type], type)
    if (!known || sections[type].selected === 'custom') mixColors(type)
    else if (type === 'bg') chooseBackground('custom')
    else chooseTheme('custom')
  }
  const closeColors = () => setColoring((current) => ({ ...current, visible: false }))

  const colorsOf = (data: unknown): ReactNode => {
    const colors = hexColorsOf(data)
    return colors.length > 0 && <Swatches colors={colors} />
  }
  /** What the rows of the user's own colours have in common. */
  const custom = (type: Colored) => ({
    onChoose: () => chooseCustom(type),
    onEdit: hexColorsOf(sections[type].data.custom).length > 0 ? () => mixColors(type) : undefined,
  })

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
            onChoose={() => chooseBackground(choice)}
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
            onChoose={() => chooseTheme(choice)}
            picture={colorsOf(theme.data[choice])}
            {...(choice === 'custom' && custom('theme'))}
            testID={`widget-theme-${choice}`}
          />
        ))}
      </SettingGroup>
      <SettingGroup title={t('widget_shape')}>
        {SHAPES.map((selected) => (
          <ChoiceRow
            key={selected}
            title={t(shapeDefault[selected].title)}
            chosen={selected === shape.selected}
            onChoose={() => edit((current) => ({ shape: { ...current.shape, selected } }))}
            picture={
              <View style={[styles.shape, shape.data[selected] === 'Circle' && styles.circle]} />
            }
            testID={`widget-shape-${selected}`}
          />
        ))}
      </SettingGroup>
      <WidgetColorDialog
        visible={coloring.visible}
        type={coloring.type}
        initialColors={resolveInitialWidgetHexSlots(sections[coloring.type], coloring.type)}
        onCancel={closeColors}
        onConfirm={(colors) => {
          edit((current) => {
            const { [coloring.type]: section } = current
            return {
              [coloring.type]: { selected: 'custom', data: { ...section.data, custom: colors } },
            }
          })
          closeColors()
        }}
      />
    </SettingPage>
  )
}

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
