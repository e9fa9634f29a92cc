import { useEventListener } from 'expo'
import type { VideoPlayer } from 'expo-video'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { View } from 'react-native'
import Animated from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { ActionSheet } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import type { SubtitleFile } from './film'
import { type Cue, fetchSubtitles, languageTitle, linesAt } from './subtitles'

interface Props {
  player: VideoPlayer
  playing: boolean
  files: readonly SubtitleFile[]
  /** The picture. */
  children: ReactNode
}

/** As long as the player's own controls stay. */
const BUTTON_MS = 4000
/** The player's controls lie at the bottom. */
const CONTROLS_HEIGHT = 84

/** Draws what is said over the lower edge of the picture; none until the user chooses some. */
export function Subtitles({ player, playing, files, children }: Props) {
  const styles = useStyles()
  const t = useText()
  const { width, height } = useAppSize()
  const insets = useSafeAreaInsets()
  const [chosen, setChosen] = useState(-1)
  const [cues, setCues] = useState<readonly Cue[]>([])
  const [lines, setLines] = useState('')
  const latest = useRef(chosen)
  const [buttonShown, setButtonShown] = useState(true)
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEventListener(player, 'timeUpdate', ({ currentTime }) => setLines(linesAt(cues, currentTime)))
  // Some players tell no time while they pause.
  useEffect(() => setLines(linesAt(cues, player.currentTime)), [cues, player])

  const showButton = () => {
    setButtonShown(true)
    clearTimeout(resting.current)
    if (playing) resting.current = setTimeout(() => setButtonShown(false), BUTTON_MS)
  }
  const turn = useEffectEvent(showButton)
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each start and pause
  useEffect(() => {
    turn()
    return () => clearTimeout(resting.current)
  }, [playing])

  const choose = async (index: number) => {
    latest.current = index
    setChosen(index)
    setCues([])
    const file = files[index]
    if (!file) return
    try {
      const found = await fetchSubtitles(file.address)
      if (latest.current === index) setCues(found)
    } catch (error) {
      console.warn('[subtitles]:', error)
      if (latest.current !== index) return
      setChosen(-1)
      showMsg(t('player_subtitles_failed'))
    }
  }
  const ask = () =>
    ActionSheet.show({
      title: t('player_subtitles'),
      options: [
        t('player_subtitles_off'),
        ...files.map(
          ({ language }, i) => languageTitle(language) || `${t('player_subtitles')} ${i + 1}`,
        ),
      ],
      selectedIndex: chosen + 1,
      onPress: (index) => void choose(index - 1),
    })

  // Most films are wide: what is above and below them stays free.
  const below = Math.max(0, (height - (width * 9) / 16) / 2)
  return (
    <View
      style={styles.screen}
      onTouchStart={showButton}
      onPointerMove={showButton}
      onFocus={showButton}
    >
      {children}
      {lines !== '' && (
        <View
          style={[styles.place, { bottom: Math.max(below + 8, CONTROLS_HEIGHT) }]}
          pointerEvents="none"
        >
          <Text style={styles.lines} testID="player-lines">
            {lines}
          </Text>
        </View>
      )}
      {files.length > 0 && (
        // The Tab key finds it also while it is not seen.
        <Animated.View
          style={[
            styles.button,
            { top: insets.top + 8, left: insets.left + 8, opacity: buttonShown ? 1 : 0 },
          ]}
          pointerEvents={buttonShown ? 'auto' : 'none'}
          testID="player-subtitles-place"
        >
          <IconButton
            name="subtitles-outline"
            color={TEXT}
            accessibilityLabel={t('player_subtitles')}
            onPress={ask}
            testID="player-subtitles"
          />
        </Animated.View>
      )}
    </View>
  )
}

const TEXT = '#ffffff'

const useStyles = createStyles(({ colors, fonts }) => ({
  screen: { flex: 1 },
  place: { position: 'absolute', left: 16, right: 16, alignItems: 'center' },
  lines: {
    ...fonts.title,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 6,
    backgroundColor: colors.toast,
    color: TEXT,
    textAlign: 'center',
  },
  button: {
    position: 'absolute',
    borderRadius: 22,
    backgroundColor: colors.toast,
    transitionProperty: 'opacity',
    transitionDuration: '150ms',
  },
}))
