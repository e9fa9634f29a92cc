import { Image, type ImageRequireSource, StyleSheet } from 'react-native'

export interface OverlayProps {
  source: ImageRequireSource
  tintColor?: string
}

/** One of the app's own pictures, stretched over the whole box that it stands in. */
export const Overlay = ({ source, tintColor }: OverlayProps) => (
  <Image source={source} resizeMode="stretch" tintColor={tintColor} style={styles.whole} />
)

const styles = StyleSheet.create({
  whole: { position: 'absolute', top: 0, left: 0, width: '100%', height: '100%' },
})
