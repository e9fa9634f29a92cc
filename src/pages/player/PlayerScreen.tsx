import { useNavigation } from '@react-navigation/native'
import { StatusBar } from 'expo-status-bar'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Loading } from '@/kit/Loading'
import { Text } from '@/kit/Text'
import { useParams } from '@/kit/useParams'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { onForegroundChange } from '@/platform/app-state'
import { AliPanSDK, getDriveAccount } from '@/services/cloud-drive'
import { createStyles } from '@/theme/styles'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { FilmView } from './FilmView'
import { type Film, findFilm } from './film'
import { cursorOf, PlaceKeeper } from './place-keeper'

/** An address that fails again so soon is not worth another one. */
const FRESH_SECONDS = 10

interface Shown extends Film {
  /** Where to begin. */
  cursor?: string | number
}

/** Why there is no film to see. */
const REASONS = {
  closed: AliPanSDK ? 'drive_failed' : 'drive_missing',
  converting: 'player_converting',
  failed: 'shared_list_load_fail',
  interrupted: 'player_interrupted',
} satisfies Record<string, TextKey>

/** Plays a file of the cloud drive and keeps how far it was seen. */
export function PlayerScreen() {
  const styles = useStyles()
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  // Another tap can name another video while this screen comes up; the place belongs to the first.
  const [params] = useState(useParams('Player'))
  const { itemId, driveId, fileId, season, episode } = params
  const [keeper] = useState(() =>
    itemId ? new PlaceKeeper(database, itemId, { driveId, fileId, season, episode }) : null,
  )
  /** The last second that was played. */
  const seen = useRef<number | null>(null)
  /** Where the last fresh address was asked for. */
  const renewed = useRef<number | null>(null)
  const [state, setState] = useState<'loading' | keyof typeof REASONS | Shown>('loading')
  useScreenTitle(t('player_title'))

  const load = useEffectEvent(async (isWanted: () => boolean) => {
    try {
      const film = await findFilm(driveId, fileId)
      if (!isWanted()) return
      setState(film ? { ...film, cursor: seen.current ?? params.playCursor } : 'converting')
    } catch (error) {
      console.warn('[video]:', error)
      // A drive that stays shut says nothing about its files.
      const isOpen = (await getDriveAccount()) !== null
      if (!isWanted()) return
      if (isOpen) fail()
      else setState(seen.current === null ? 'closed' : 'interrupted')
    }
  })
  const fail = () => {
    showMsg('文件失效')
    setState(seen.current === null ? 'failed' : 'interrupted')
  }

  const isLoading = state === 'loading'
  useEffect(() => {
    if (!isLoading) return
    let wanted = true
    void load(() => wanted)
    return () => {
      wanted = false
    }
  }, [isLoading])

  /** Its address may have run out, or the network was away. */
  const renew = (message = '') => {
    console.warn('[video]:', message)
    const place = seen.current ?? 0
    const isFresh = renewed.current !== null && Math.abs(place - renewed.current) < FRESH_SECONDS
    if (isFresh) return fail()
    renewed.current = place
    setState('loading')
  }

  const leave = useEffectEvent(() => {
    keeper?.store()
    if (seen.current === null) return
    AliPanSDK?.updateVideoInfo(driveId, fileId, cursorOf(seen.current)).catch((error: unknown) => {
      console.warn('[video place]:', error)
    })
  })
  // Before the screen goes, so that the record below shows the new place at once.
  useEffect(() => navigation.addListener('beforeRemove', () => leave()), [navigation])
  useEffect(
    () =>
      onForegroundChange((active) => {
        if (!active) keeper?.store()
      }),
    [keeper],
  )

  return (
    <View style={styles.screen} testID="player">
      <StatusBar hidden animated />
      {state === 'loading' && <Loading />}
      {typeof state === 'string' && state !== 'loading' && (
        <View style={styles.stopped} testID={`player-${state}`}>
          <Text style={styles.title}>{t(REASONS[state])}</Text>
          <Button
            title={t('try_again')}
            onPress={() => setState('loading')}
            testID="player-try-again"
          />
        </View>
      )}
      {typeof state === 'object' && (
        <FilmView
          address={state.address}
          subtitles={state.subtitles}
          cursor={state.cursor}
          onPlaying={(seconds) => {
            seen.current = seconds
            keeper?.note(seconds)
          }}
          onPause={() => keeper?.store()}
          onFail={renew}
        />
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  screen: { flex: 1, backgroundColor: colors.pageBackground },
  // Below the toast, which stands in the middle.
  stopped: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    paddingTop: 150,
    paddingHorizontal: 24,
  },
  title: { ...fonts.title, color: colors.quietText, textAlign: 'center' },
}))
