import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ScrollView, type View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { AwaitedPicturesContext, useAwaitedPictures } from '@/kit/awaited-pictures'
import { IconButton } from '@/kit/IconButton'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { captureCard } from '@/views/posters/capture-card'
import { Preview } from './Preview'
import { ShareSheet } from './ShareSheet'
import { TemplateBar, type TemplateChoice } from './TemplateBar'
import { usePictureExport } from './usePictureExport'

const QUALITY = 0.8

export interface SharePageProps {
  /** Says what the picture shows, for its file. */
  name: string
  /** What WeChat is told. */
  title?: string
  /** The card stands as it will be saved. */
  ready?: boolean
  cards?: TemplateChoice
  /** What the gear opens. */
  settings?: (sheet: { visible: boolean; close: () => void }) => ReactNode
  /** Stands below the card, outside the picture. */
  note?: string
  children?: ReactNode
}

interface DrawnPosters {
  /** Stands in the place of the card. */
  inPlace?: ReactNode
  withoutExport?: boolean
  /** Further choices below the cards. */
  controls?: ReactNode
  /** A picture to be exported in the place of the card; the sheet opens with it. */
  exported?: string | null
  onExported?: () => void
  /** Told whether a sheet of this page is open. */
  overlays?: (isCovered: boolean) => ReactNode
}

/** A card, how it can be changed, and the ways out of the app for it. */
export function SharePage({
  name,
  title,
  ready = true,
  cards,
  settings,
  note,
  children,
  inPlace,
  withoutExport = false,
  controls,
  exported = null,
  onExported,
  overlays,
}: SharePageProps & DrawnPosters) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const card = useRef<View>(null)
  const scroll = useRef<ScrollView>(null)
  const pictures = useAwaitedPictures()
  const [sheet, setSheet] = useState<'settings' | 'share' | null>(null)
  const [barHeight, setBarHeight] = useState(0)
  const closeSheet = () => setSheet(null)

  const actions = usePictureExport({
    capture: async () => {
      if (exported !== null) return exported
      if (!card.current) throw new Error('the card is gone')
      return captureCard(card.current, pictures, { quality: QUALITY })
    },
    name,
    title,
  })
  const chosen = cards?.chosen
  // biome-ignore lint/correctness/useExhaustiveDependencies: another card is seen from its top.
  useEffect(() => scroll.current?.scrollTo({ y: 0, animated: false }), [chosen])

  return (
    <Screen
      title={t('share')}
      placement="center"
      rightComponent={
        <>
          {settings && (
            <IconButton
              name="cog"
              onPress={() => setSheet('settings')}
              accessibilityLabel={t('setting')}
              testID="share-settings"
            />
          )}
          {!withoutExport && (
            <IconButton
              name="export-variant"
              onPress={() => ready && setSheet('share')}
              accessibilityLabel={t('share')}
              testID="share-export"
            />
          )}
        </>
      }
      testID="share"
    >
      <ScrollView
        ref={scroll}
        bounces={false}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[
          styles.content,
          cards && styles.centred,
          { paddingBottom: Math.max(scale(120), barHeight + 16, bottom + 16) },
        ]}
      >
        {inPlace ?? (
          <AwaitedPicturesContext value={pictures}>
            <Preview view={card}>{children}</Preview>
          </AwaitedPicturesContext>
        )}
        {note && <Text style={styles.note}>{note}</Text>}
      </ScrollView>
      {cards && (
        <TemplateBar {...cards} onHeight={setBarHeight}>
          {controls}
        </TemplateBar>
      )}
      {settings?.({ visible: sheet === 'settings', close: closeSheet })}
      <ShareSheet
        visible={sheet === 'share' || exported !== null}
        close={() => {
          closeSheet()
          onExported?.()
        }}
        actions={actions}
      />
      {overlays?.(sheet !== null || exported !== null)}
    </Screen>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { flexGrow: 1, alignItems: 'center', paddingTop: scale(10) },
  centred: { justifyContent: 'center' },
  note: { ...fonts.subtitle, marginTop: 12, color: colors.quietText },
}))
