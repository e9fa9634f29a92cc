import { useNavigation } from '@react-navigation/native'
import { useEventListener } from 'expo'
import { useVideoPlayer, VideoView } from 'expo-video'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Loading } from '@/kit/Loading'
import { createStyles } from '@/theme/styles'
import { type SubtitleFile, startPlace } from './film'
import { Subtitles } from './Subtitles'

interface Props {
  address: string
  subtitles: readonly SubtitleFile[]
  /** The second at which it was left. */
  cursor?: string | number
  /** Told of every moment that is played. */
  onPlaying: (seconds: number) => void
  onPause: () => void
  onFail: (message?: string) => void
}

/** In seconds: often enough for subtitles. */
const REPORT_EVERY = 0.25

/** Plays one address from a place on. The picture shows once it has arrived there. */
export function FilmView({ address, subtitles, cursor, onPlaying, onPause, onFail }: Props) {
  const styles = useStyles()
  const navigation = useNavigation()
  // The streams of the drive bear no name that tells their form.
  const player = useVideoPlayer({ uri: address, contentType: 'hls' })
  const [arrived, setArrived] = useState(false)
  const [playing, setPlaying] = useState(false)
  /** Where it began; null until the length is known. */
  const start = useRef<number | null>(null)

  const begin = () => {
    // It is ready again after every jump and stall.
    if (start.current !== null) return
    start.current = startPlace(cursor, player.duration)
    if (start.current > 0) player.currentTime = start.current
    if (navigation.isFocused()) player.play()
  }

  useEventListener(player, 'statusChange', ({ status, error }) => {
    if (status === 'readyToPlay') begin()
    if (status === 'error') onFail(error?.message)
  })
  useEventListener(player, 'playingChange', ({ isPlaying }) => {
    setPlaying(isPlaying)
    // Phones say so of every stall, too.
    if (!isPlaying && player.status !== 'loading') onPause()
  })
  useEventListener(player, 'timeUpdate', ({ currentTime }) => {
    // A browser that has the film at hand may have been ready before anybody listened.
    if (player.duration > 0) begin()
    // A player without a film says 0.
    if (!playing || start.current === null || currentTime === 0) return
    if (!arrived && currentTime <= start.current) return
    setArrived(true)
    onPlaying(currentTime)
  })

  // Layout effects end before the player is released, which then takes no more orders.
  useLayoutEffect(() => {
    player.timeUpdateEventInterval = REPORT_EVERY
    return () => {
      player.timeUpdateEventInterval = 0
    }
  }, [player])

  useEffect(() => navigation.addListener('blur', () => player.pause()), [navigation, player])

  // Where nothing may play by itself, the user needs the controls.
  useEffect(() => {
    if (arrived || playing) return
    const timer = setInterval(() => {
      if (start.current !== null && player.status === 'readyToPlay') setArrived(true)
    }, 1000)
    return () => clearInterval(timer)
  }, [arrived, playing, player])

  return (
    <>
      <Subtitles player={player} playing={playing} files={subtitles}>
        <VideoView
          player={player}
          style={FILL}
          contentFit="contain"
          // The system's full screen would hide the subtitles.
          fullscreenOptions={{ enable: false }}
          playsInline
        />
      </Subtitles>
      {!arrived && (
        <View style={styles.cover}>
          <Loading />
        </View>
      )}
    </>
  )
}

// The browser's element keeps its own size unless it is given one.
const FILL = { position: 'absolute', width: '100%', height: '100%' } as const

const useStyles = createStyles(({ colors }) => ({
  cover: { ...StyleSheet.absoluteFill, backgroundColor: colors.pageBackground },
}))
