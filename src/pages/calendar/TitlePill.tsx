/*
 * Draws a title, cut to one line, on a rounded ground of the given colour, where rgb(1, 2, 3)
 * becomes rgba(1, 2, 3, 0.4); the caller's style comes last and so can override the ground.
 */
import type { StyleProp, ViewStyle } from 'react-native'
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { withAlpha } from './covers'
import { titleHeight } from './month-rows'

interface TitlePillProps {
  title: string
  color: string
  style?: StyleProp<ViewStyle>
}

/** A work as its title on the colour of its type. */
export function TitlePill({ title, color, style }: TitlePillProps) {
  const styles = useStyles()
  return (
    <View style={[styles.pill, { backgroundColor: withAlpha(color) }, style]}>
      <Text style={styles.title} numberOfLines={1}>
        {title}
      </Text>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  pill: { paddingHorizontal: 2, borderRadius: 3 },
  title: { ...fonts.label, lineHeight: titleHeight(fonts) },
}))
