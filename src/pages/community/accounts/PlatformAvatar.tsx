/*
 * Draws a round avatar out of a name alone, without any image. The disc and its letter scale with
 * one size, and colours that are not given come from the theme. It is hidden from screen readers.
 */
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface PlatformAvatarProps {
  name?: string
  /** In points. */
  size?: number
  /** Of the disc and of its letter. */
  color?: string
  letterColor?: string
}

function letterOf(name = ''): string {
  // Destructuring takes a whole code point, so an emoji is not cut in half. A missing or blank
  // name yields '#', and ' anna' yields 'A'.
  const [first = '#'] = name.trim()
  return first.toUpperCase()
}

/** The first letter of an account's name on a disc. */
export function PlatformAvatar({ name, size = 44, color, letterColor }: PlatformAvatarProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  // Half the size as radius makes a circle: 44 gives 22, with a letter of 19.8 on a line of 26.4.
  const disc = { width: size, height: size, borderRadius: size / 2 }
  return (
    <View style={[styles.disc, disc, { backgroundColor: color ?? colors.text }]} aria-hidden>
      <Text
        style={[
          styles.letter,
          {
            fontSize: size * 0.45,
            lineHeight: size * 0.6,
            color: letterColor ?? colors.pageBackground,
          },
        ]}
      >
        {letterOf(name)}
      </Text>
    </View>
  )
}

const useStyles = createStyles(() => ({
  disc: { alignItems: 'center', justifyContent: 'center' },
  letter: { fontWeight: '600' },
}))
