import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import type { CatalogueDetail } from '@/types/search'
import { navigation } from '@/utils/navigation'
import { CastChips, CrewGrid, SpecBar } from './DetailFactViews'
import { DetailHero, HeroPill } from './DetailHero'
import { type DetailFacts, detailFacts } from './detail-facts'
import { detailFont } from './fonts'
import { LoadingBars } from './LoadingBars'
import { Synopsis } from './Synopsis'
import { useCoverPassed } from './useCoverPassed'
import { useShownDetail } from './useShownDetail'

interface Props {
  item: UserItem
  /** Told what the catalogue gave when it has filled the record. */
  onFilled: (detail: CatalogueDetail) => void
  /** Told whether the page has been scrolled past its cover. */
  onCoverScrollChange: (passed: boolean) => void
}

const COVER_END = 117
const BARS = [280, 220, 260, 160]
/** The footer never covers the last line. */
const FOOTER_ROOM = 128

/** All that is known of the work itself. */
export function UserItemDetailPage({ item, onFilled, onCoverScrollChange }: Props) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const coverWatch = useCoverPassed(COVER_END, onCoverScrollChange)
  const { detail, canFill, filling, autoFill } = useShownDetail(item, onFilled)
  const facts = detail && detailFacts(item, detail, t)

  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      {...coverWatch}
      contentContainerStyle={{ paddingBottom: Math.max(bottom, 12) + FOOTER_ROOM }}
      testID="item-detail"
    >
      <DetailHero item={item} genres={facts?.genres} subtitle={facts?.subtitle}>
        {detail && (
          <HeroPill
            icon="pencil-outline"
            title={t('record_modify')}
            onPress={() => navigation.navigate('UserItemEdit', { itemId: item.id, detail })}
            testID="detail-edit"
          />
        )}
        {detail && canFill && (
          <HeroPill
            title={t('detail_auto_fill')}
            busy={filling}
            onPress={autoFill}
            testID="detail-fill"
          />
        )}
      </DetailHero>
      <View style={styles.body}>
        {facts ? (
          <Facts key={item.id} {...facts} />
        ) : (
          <LoadingBars widths={BARS} style={styles.bars} />
        )}
        {detail && !detail.isLocal && <Text style={styles.note}>{t('entry_reference')}</Text>}
      </View>
    </ScrollView>
  )
}

function Facts({ genres, specs, synopsis, crew, cast }: DetailFacts) {
  const styles = useStyles()
  const t = useText()
  const parts = [genres, specs, synopsis, crew, cast.names]
  return (
    <>
      {parts.every(({ length }) => length === 0) && (
        <Text style={styles.empty} testID="detail-empty">
          {t('detail_empty')}
        </Text>
      )}
      {specs.length > 0 && <SpecBar specs={specs} />}
      {synopsis !== '' && <Synopsis text={synopsis} />}
      {crew.length > 0 && <CrewGrid crew={crew} />}
      {cast.names.length > 0 && <CastChips {...cast} />}
    </>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  // Over the hero's last line, which would shine through.
  body: {
    gap: 24,
    marginTop: -1,
    paddingTop: 16,
    paddingHorizontal: 16,
    backgroundColor: colors.pageBackground,
  },
  bars: { gap: 16 },
  empty: {
    ...detailFont(fonts.subtitle),
    color: colors.quietText,
    padding: 24,
    textAlign: 'center',
  },
  note: { ...detailFont(fonts.body), color: colors.quietText },
}))
