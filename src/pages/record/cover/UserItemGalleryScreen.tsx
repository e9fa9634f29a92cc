/*
 * Shows a grid of covers for one record and hands the chosen one back to the editor without
 * storing it in the record. useCovers supplies the record and the candidates, while the screen
 * keeps just the user's choice and compares covers by address. Picking a photo and applying the
 * choice both run through the same alone, whose busy flag also feeds the leave guard. Applying may
 * first download the picture, and then leaves through that guard.
 */
import { useNavigation } from '@react-navigation/native'
import { FlashList } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { Button } from '@/kit/Button'
import { column } from '@/kit/frames'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { useParams } from '@/kit/useParams'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { PickedCover } from '@/types/routes'
import { getImageUrl, isOssImageUrl } from '@/utils/images'
import { handBack } from '@/utils/navigation'
import { whileLoading } from '@/utils/toast'
import { useLeaveGuard } from '../useLeaveGuard'
import { CoverCell, LibraryCell } from './CoverCell'
import type { CoverCandidate } from './covers'
import { downloadCover } from './download-cover'
import { pickCover } from './pick-cover'
import { useCovers } from './useCovers'

/** Longer than a download may take. */
const LOADING = { longest: 60_000 }

/**
 * The literal stands for the tile that opens the photo library; comparing with it tells the two
 * kinds apart, for the key as well as for the rendering.
 */
type Cell = CoverCandidate | 'library'

/** Lets the user choose a cover for a record; the editor that asked for it saves it. */
export function UserItemGalleryScreen() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  const params = useParams('UserItemGallery')
  const { uid } = useAtomValue(userInfoAtom)
  const { item, candidates, searching, addPhoto } = useCovers(params.id)
  // Undefined until the user chooses something, which means that the record's current cover counts
  // as selected.
  const [chosen, setChosen] = useState<CoverCandidate>()
  // One thing at a time, and nobody leaves meanwhile.
  const { busy, alone } = useAlone()

  // Empty until the record has loaded, which keeps the apply button disabled; with nothing chosen,
  // selected equals current, so there is nothing unsaved.
  const current = item ? getImageUrl(item) : ''
  const selected = chosen ? getImageUrl(chosen) : current
  const leave = useLeaveGuard({ unsaved: selected !== current, busy })

  const pick = () =>
    alone(async () => {
      const photo = await pickCover()
      if (!photo) return
      addPhoto(photo)
      // Has the same fields as the entry that addPhoto puts in the list, so both give the same
      // address and the new tile shows as selected.
      setChosen({ customImage: photo.path, origin: 'local', photo })
    })

  // Gives null once the user has been told of a failure, so apply stays on the screen with the
  // choice intact. On success the uri remains the catalogue's address, and photo holds the
  // downloaded file.
  const download = async (): Promise<PickedCover | null> => {
    try {
      const photo = await whileLoading(() => downloadCover(selected, params.id, uid), LOADING)
      return { uri: selected, photo }
    } catch (error) {
      tellFailure('cover', error, 'save_failed')
      return null
    }
  }
  const apply = () =>
    alone(async () => {
      if (!item || !selected) return
      // The record already has its current cover and its catalogue picture, so going back to
      // either needs neither a download nor a photo.
      const isKnown = selected === current || selected === getImageUrl({ image: item.image })
      // A photo from the library has a path that does not begin with http, so it is handed over as
      // it is, together with its photo. A found cover at a web address is downloaded unless
      // isOssImageUrl accepts the address.
      const needsDownload = !isKnown && /^http/.test(selected) && !isOssImageUrl(selected)
      const pickedCover = needsDownload
        ? await download()
        : { uri: selected, photo: isKnown ? undefined : chosen?.photo }
      // A download can take a while, so the screen may have lost focus by now; handing back then
      // would navigate from under another screen.
      if (pickedCover && navigation.isFocused())
        leave(() => handBack('UserItemEdit', { pickedCover }))
    })

  // Without a record there is not even a library tile, so no photo can be picked before the record
  // is there.
  const cells: Cell[] = item ? ['library', ...candidates] : []
  return (
    <Screen
      title={params.coverTitle ?? t('record_cover')}
      placement="center"
      rightComponent={
        <Button
          kind="plain"
          title={t('entry_apply')}
          onPress={() => void apply()}
          disabled={!selected}
          testID="cover-apply"
        />
      }
      testID="covers"
    >
      <View style={styles.middle}>
        <FlashList
          data={cells}
          numColumns={2}
          keyExtractor={(cell) => (cell === 'library' ? cell : getImageUrl(cell))}
          renderItem={({ item: cell }) =>
            cell === 'library' ? (
              <LibraryCell onPress={() => void pick()} />
            ) : (
              <CoverCell
                cover={cell}
                selected={getImageUrl(cell) === selected}
                onPress={() => setChosen(cell)}
              />
            )
          }
          extraData={selected}
          contentContainerStyle={[styles.grid, { paddingBottom: bottom + 16 }]}
          ListFooterComponent={
            <Text style={styles.foot} testID="covers-foot">
              {t(searching ? 'record_cover_loading' : 'loading_done')}
            </Text>
          }
        />
      </View>
    </Screen>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  middle: { flex: 1, ...column },
  grid: { paddingHorizontal: 10 },
  foot: { ...fonts.body, color: colors.quietText, textAlign: 'center', paddingVertical: 20 },
}))
