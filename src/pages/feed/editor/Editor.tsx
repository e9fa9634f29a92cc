import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { showEditor } from './bridge'
import { type EditorValue, EditorWebViewProxy } from './EditorWebViewProxy'

/** The field in which notes are written. The rest of the app reaches it through `EditorProxy`. */
export function Editor({ style, ...value }: EditorValue & { style?: StyleProp<ViewStyle> }) {
  return (
    <View style={[styles.editor, style]}>
      <EditorWebViewProxy ref={showEditor} {...value} />
    </View>
  )
}

const styles = StyleSheet.create({ editor: { flex: 1 } })
