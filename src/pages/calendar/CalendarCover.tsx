import { type ImageStyle, type StyleProp, StyleSheet } from 'react-native'
import { Image } from '@/kit/Image'
import { createStyles } from '@/theme/styles'
import { type CoveredWork, coverSource } from './covers'

/** A cover with an edge of its own, so that it stands out from a page of its colour. */
export function CalendarCover({
  work,
  style,
}: {
  work: CoveredWork
  style: StyleProp<ImageStyle>
}) {
  const styles = useStyles()
  return <Image lazy source={coverSource(work)} style={[styles.cover, style]} />
}

const useStyles = createStyles(({ dark }) => ({
  cover: {
    borderRadius: 2,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: dark ? 'rgba(255,255,255,0.25)' : 'rgba(0,0,0,0.15)',
  },
}))
